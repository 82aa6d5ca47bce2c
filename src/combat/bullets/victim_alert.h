#pragma once

class bullet;
class instance;
class npc;

// Tells an NPC that was hit about its shooter. After a silenced shot, people only know roughly where to look.
void alert_victim(const bullet& self, npc& victim, const instance& shooter, bool silenced);
