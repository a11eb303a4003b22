#include "engine/core/NodeQueue.h"

#include <stdexcept>

namespace engine {

void NodeQueue::Add(QueueNode& node, float priority) {
    if (Contains(node)) throw std::invalid_argument("NodeQueue::Add: the node is in the queue already");
    _heap.emplace_back(&node);
    node.priority = priority;
    node.queueIndex = Count();
    Raise(node.queueIndex);
}

Ref<QueueNode> NodeQueue::Take() {
    if (Count() == 0) throw std::out_of_range("NodeQueue::Take: the queue is empty");
    Swap(1, Count());
    Ref<QueueNode> first = std::move(_heap.back());
    _heap.pop_back();
    Sink(1);
    return first;
}

bool NodeQueue::Contains(const QueueNode& node) const {
    return node.queueIndex >= 1 && node.queueIndex <= Count() && _heap[node.queueIndex] == &node;
}

void NodeQueue::Update(QueueNode& node, float priority) {
    if (!Contains(node)) throw std::invalid_argument("NodeQueue::Update: the node is not in the queue");
    node.priority = priority;
    Raise(node.queueIndex);
    Sink(node.queueIndex);
}

void NodeQueue::Swap(int a, int b) {
    std::swap(_heap[a], _heap[b]);
    _heap[a]->queueIndex = a;
    _heap[b]->queueIndex = b;
}

void NodeQueue::Raise(int index) {
    for (; index > 1 && _heap[index]->priority < _heap[index / 2]->priority; index /= 2) Swap(index, index / 2);
}

void NodeQueue::Sink(int index) {
    for (int child = 2 * index; child <= Count(); child = 2 * index) {
        if (child < Count() && _heap[child + 1]->priority < _heap[child]->priority) ++child;
        if (!(_heap[child]->priority < _heap[index]->priority)) break;
        Swap(index, child);
        index = child;
    }
}

}  // namespace engine
