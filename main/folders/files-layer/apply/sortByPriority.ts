/**
 * Puts each step behind all that it waits for. Among those that are free, the lowest priority goes first,
 * and then the one that has been free for longest.
 */
export function sortByPriority<Step>(
  graph: ReadonlyMap<Step, readonly Step[]>,
  priorityOf: (step: Step) => number
): readonly Step[] {
  const waitingFor = new Map<Step, number>()
  for (const followers of graph.values()) {
    for (const follower of followers) {
      waitingFor.set(follower, (waitingFor.get(follower) ?? 0) + 1)
    }
  }
  const queues = new Map<number, Queue<Step>>()
  for (const step of graph.keys()) if (!waitingFor.has(step)) enqueue(step)

  const sorted: Step[] = []
  for (let step = takeNext(queues); step !== undefined; step = takeNext(queues)) {
    sorted.push(step)
    for (const follower of graph.get(step) ?? []) {
      const count = (waitingFor.get(follower) ?? 0) - 1
      waitingFor.set(follower, count)
      if (count === 0) enqueue(follower)
    }
  }
  if (sorted.length < graph.size) throw new Error("A cycle is left in the graph.")
  return sorted

  function enqueue(step: Step) {
    const priority = priorityOf(step)
    const queue = queues.get(priority)
    if (queue === undefined) queues.set(priority, { steps: [step], takenCount: 0 })
    else queue.steps.push(step)
  }
}

interface Queue<Step> {
  readonly steps: Step[]
  takenCount: number
}

/** There are as many queues as priorities: a handful. */
function takeNext<Step>(queues: ReadonlyMap<number, Queue<Step>>): Step | undefined {
  let lowest = Infinity
  for (const [priority, queue] of queues) {
    if (priority < lowest && queue.takenCount < queue.steps.length) lowest = priority
  }
  const queue = queues.get(lowest)
  return queue?.steps[queue.takenCount++]
}
