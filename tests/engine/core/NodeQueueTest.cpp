#include "engine/core/NodeQueue.h"

#include <gmock/gmock.h>

namespace engine {
namespace {

using testing::ElementsAre;

struct NodeQueueTest : testing::Test {
    void Fill(std::initializer_list<float> priorities) {
        for (const float priority : priorities) queue.Add(nodes[queue.Count()], priority);
    }
    std::vector<int> TakeAll() {
        std::vector<int> order;
        while (queue.Count() > 0) order.push_back(static_cast<int>(queue.Take().Get() - nodes));
        return order;
    }

    QueueNode nodes[6];
    NodeQueue queue;
};

TEST_F(NodeQueueTest, GivesTheLowestFirstAlsoAfterUpdates) {
    Fill({5, 3, 8, 1, 9, 4});
    queue.Update(nodes[4], 0);
    queue.Update(nodes[3], 6);
    EXPECT_THAT(TakeAll(), ElementsAre(4, 1, 5, 0, 3, 2));
    EXPECT_THROW(queue.Take(), std::out_of_range);
}

TEST_F(NodeQueueTest, EqualNodesNeverPassEachOther) {
    Fill({1, 1, 1, 1});
    EXPECT_THAT(TakeAll(), ElementsAre(0, 3, 2, 1));
}

TEST_F(NodeQueueTest, AStaleIndexDoesNotCountAsMembership) {
    Fill({1, 2});
    queue.Take();
    EXPECT_FALSE(queue.Contains(nodes[0]));
    EXPECT_THROW(queue.Update(nodes[0], 1), std::invalid_argument);
    EXPECT_THROW(queue.Add(nodes[1], 1), std::invalid_argument);
    queue.Clear();
    EXPECT_FALSE(queue.Contains(nodes[1]));
}

}  // namespace
}  // namespace engine
