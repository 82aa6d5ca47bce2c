#pragma once

class bullet;
class instance;
class npc;

// What an NPC that was hit learns of its shooter. From a silenced gun it only knows about where to look.
void alert_victim(const bullet& self, npc& victim, const instance& shooter, bool silenced);
