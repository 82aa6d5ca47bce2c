#include "creature.h"

void stand(canvas& c, const creature& a, const pose& p)
{
    const auto leg = [&](int i) {
        const bool near = i & 1;
        const double hip = (i < 2 ? a.hind : a.fore) + (near ? 0 : 2);
        const double x = hip + p.step[i], y = a.foot - p.lift[i];
        const rgba colour = near ? a.near_leg : a.far_leg;
        const double knee = hip + p.step[i] * 0.3 + (i < 2 ? -0.8 : 0.4);
        c.line(hip, a.hips + p.sink, knee, (a.hips + y) / 2, colour, a.thickness);
        c.line(knee, (a.hips + y) / 2, x, y, colour, std::max(1, a.thickness - 1));
        c.box(int(x + 0.5), int(y + 0.5), 2, 1, near ? a.paw : a.far_leg);
    };
    leg(0);
    leg(2);
    c.draw(a.trunk, a.trunk_x, a.trunk_y + p.sink);
    leg(1);
    leg(3);
    c.draw(a.head, a.neck_x + p.head_x, a.neck_y + p.sink + p.head_y, p.looks_back);
}

pose run(int frame, int frames, double reach, double lift)
{
    pose p;
    for (int i = 0; i < 4; ++i) {
        const double phase = 6.2832 * (double(frame) / frames + std::array{0.0, 0.12, 0.5, 0.62}[std::size_t(i)]);
        p.step[i] = std::cos(phase) * reach;
        p.lift[i] = std::max(0.0, std::sin(phase)) * lift;
    }
    p.sink = frame * 2 / frames;
    p.head_y = frame * 2 / frames ? -1 : 0;
    return p;
}

pose breathe(int frame)
{
    pose p;
    p.sink = frame >= 2;
    p.head_y = frame == 3 ? -1 : 0;
    return p;
}

void lie(canvas& c, const creature& a, bool bleeding)
{
    const int w = c.width(), h = c.height();
    const int drop = int(a.foot) - a.trunk_y - a.trunk.height() + 1;
    if (bleeding) {
        c.disk(w / 2.0, h - 3.5, w * 0.36, 3, blood[1]);
        c.disk(w / 2.0 + 2, h - 3.5, w * 0.24, 2, blood[2]);
    }
    canvas body(w, h);
    const int belly = int(a.foot) - 2;
    for (const double x : {a.hind + 1, a.fore + 1})
        body.line(x, belly, x + 5, belly + 2, a.far_leg, a.thickness);
    body.draw(a.trunk, a.trunk_x, a.trunk_y + drop);
    for (const double x : {a.hind, a.fore}) {
        body.line(x, belly - 1, x + 4, belly + 1, a.near_leg, a.thickness);
        body.box(int(x) + 5, belly + 1, 2, 1, a.paw);
    }
    body.draw(a.head, a.neck_x, std::min(a.neck_y + drop + 3, int(a.foot) + 1 - a.head.height()));
    body.recolour(fire[5], ink);  // no light in its eyes
    body.outline();
    c.draw(body, 0, 0);
}

std::function<void(canvas&, int)> standing(const creature& a, std::function<pose(int)> at)
{
    return [&a, at](canvas& c, int frame) {
        stand(c, a, at(frame));
        c.outline();
    };
}
