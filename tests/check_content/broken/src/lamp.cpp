// "snd_in_a_remark"
void lamp()
{
    // Only the prefix is literal here; number completes the name at run time.
    play("snd_door"), play("snd_step_" + number), play("snd_dor");
    stamp("r_b_lamp_1"), stamp("r_base_lamp_" + number);
}
