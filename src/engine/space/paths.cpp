/*
 * Keeps a line of points with the running length beside each one, so that a position along it is
 * found by binary search.
 */
#include "engine/space/paths.h"

#include <algorithm>

void path::clear()
{
    points_.clear();
    distances_.clear();
}

void path::add(point p)
{
    distances_.push_back(points_.empty() ? 0 : distances_.back() + distance(points_.back(), p));
    points_.push_back(p);
}

point path::at(int index) const { return points_.empty() ? point{} : points_[std::clamp(index, 0, count() - 1)]; }

void path::move(int index, point to)
{
    if (index < 0 || index >= count())
        return;
    points_[index] = to;
    // The moved point's own leg changes too, while point 0 keeps distance 0.
    for (int i = std::max(index, 1); i < count(); ++i)
        distances_[i] = distances_[i - 1] + distance(points_[i - 1], points_[i]);
}

point path::position(double fraction) const { return position_after(fraction * length()); }

point path::position_after(double way) const
{
    if (count() < 2 || way <= 0)
        return at(0);
    const auto next = std::upper_bound(distances_.begin(), distances_.end(), way);
    if (next == distances_.end())
        return points_.back();
    const auto i = next - distances_.begin();
    // The distance found exceeds way and the one before doesn't, so repeated points don't divide
    // by 0: with 0, 10, 10, 30 and way 20, i is 3 and share 0.5.
    const double share = (way - distances_[i - 1]) / (distances_[i] - distances_[i - 1]);
    return points_[i - 1] + (points_[i] - points_[i - 1]) * share;
}
