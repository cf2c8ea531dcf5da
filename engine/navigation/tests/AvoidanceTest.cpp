/*
 * Walks agents through an avoidance simulation and checks where they end up and how near they came
 * to each other. `Add` places an agent with a target, and `Walk` alternates between updating the
 * avoidance and moving positions by the resulting velocities.
 */
#include <algorithm>
#include <gtest/gtest.h>

#include "engine/navigation/Avoidance.h"

namespace halcyon {
namespace {

class AvoidanceTest : public testing::Test {
protected:
    void Add(Vector2 from, Vector2 to) {
        AvoidanceAgent& agent = *agents.emplace_back(avoidance.AddAgent(from));
        agent.target = to;
        agent.desiredSpeed = agent.mostSpeed = 2;
        agent.radius = 0.5f;
        agent.agentHorizon = 2;
    }
    /// Answers how near two have come to each other.
    float Walk(int seconds) {
        // Stays at this value when there are fewer than two agents, as in the wall test, which
        // ignores the answer.
        float nearest = 1e9f;
        for (int step = 0; step < seconds * 30; ++step) {
            avoidance.Update(avoidance.stepSeconds);
            for (const auto& agent : agents)
                agent->position += agent->velocity * avoidance.stepSeconds;
            for (std::size_t i = 0; i < agents.size(); ++i)
                for (std::size_t j = 0; j < i; ++j)
                    nearest = std::min(nearest, (agents[i]->position - agents[j]->position).Length());
        }
        return nearest;
    }

    Avoidance avoidance;
    std::vector<std::shared_ptr<AvoidanceAgent>> agents;
};

TEST_F(AvoidanceTest, FourWhoCrossPassWithoutTouching) {
    for (const Vector2 from : {Vector2{6, 0}, {-6, 0}, {0, 7}, {0, -7}})
        Add(from, -from);
    // Two radii of 0.5 touch at a distance of 1, so this allows an overlap of 0.01. The longest
    // way is 14, or 7 seconds at speed 2.
    EXPECT_GT(Walk(20), 0.99f);
    for (const auto& agent : agents)
        EXPECT_LT((agent->position - agent->target).Length(), 0.01f);
}

TEST_F(AvoidanceTest, WhoStandsOnTheSameSpotParts) {
    // With no distance between them at the start, their positions give no direction in which to
    // part.
    for (const Vector2 to : {Vector2{8, 0}, {8, 2}, {-8, 0}})
        Add({0, 0}, to);
    Walk(20);
    for (const auto& agent : agents)
        EXPECT_LT((agent->position - agent->target).Length(), 0.01f);
}

TEST_F(AvoidanceTest, WhoGivesWayHoldsNobodyUpFromAfar) {
    Add({0, 0}, {4, 0});
    Add({8, 0}, {8, 0});
    agents[1]->priority = 0;
    Walk(5);
    EXPECT_NEAR(agents[0]->position.x, 4, 0.01f);
    EXPECT_NEAR(agents[1]->position.x, 8, 0.01f);
}

TEST_F(AvoidanceTest, OtherLayersAreWalkedThrough) {
    Add({3, 0}, {-3, 0});
    Add({-3, 0}, {3, 0});
    agents[0]->collidesWith = agents[1]->collidesWith = 2;
    // They start 6 apart and close in at 4 a second, so they meet after 1.5 seconds.
    EXPECT_LT(Walk(4), 0.1f);
}

TEST_F(AvoidanceTest, AWallStopsThemWhileItIsHeld) {
    auto wall = avoidance.AddWall({{2, -50}, {2, 50}});
    Add({0, 0}, {4, 0});
    Walk(10);
    // The wall at 2 less the radius of 0.5.
    EXPECT_NEAR(agents[0]->position.x, 1.5f, 0.05f);
    wall.reset();
    Walk(3);
    EXPECT_NEAR(agents[0]->position.x, 4, 0.01f);
}

}  // namespace
}  // namespace halcyon
