import { TrackingEventName } from "#shared/desktop/telemetry/index.ts"
import type { Memory, MemoryUpdate } from "#shared/service/memories.ts"
import { track } from "../../base/telemetry/index.ts"
import { apiWithoutReact, procedureUtils, queryClient } from "../../service/query/index.ts"
import { memoriesMetricsRead, memoriesRead } from "./reads.ts"

export async function addMemory(content: string): Promise<void> {
  if (!content) return
  const added = await apiWithoutReact.memories.add.mutate({ memories: [content] })
  track(TrackingEventName.MEMORY_CREATED, {
    infer: false,
    count: 1,
    ids: added.map(({ id }) => id),
    categories: added.map(({ category }) => category),
    events_distribution: { add: 1, delete: 0, none: 0, update: 0 }
  })
  show((memories) => [...added, ...memories])
}

export async function updateMemory(update: MemoryUpdate): Promise<void> {
  const updated = await apiWithoutReact.memories.update.mutate(update)
  show((memories) => memories.map((memory) => (memory.id === updated.id ? updated : memory)))
}

export async function deleteMemories(memoryIds: string[]): Promise<void> {
  const count = memoryIds.length
  if (count === 0) return
  const metrics = queryClient.getQueryData(memoriesMetricsRead(procedureUtils).queryKey)
  track(TrackingEventName.MEMORY_DELETED, {
    all: count === metrics?.totalCount,
    count,
    ids: memoryIds
  })
  await apiWithoutReact.memories.delete.mutate({ memoryIds })
  const deleted = new Set(memoryIds)
  show((memories) => memories.filter(({ id }) => !deleted.has(id)))
}

/** At once; then the service tells what else there is. */
function show(change: (memories: readonly Memory[]) => Memory[]): void {
  const { queryKey } = memoriesRead(procedureUtils, null)
  queryClient.setQueryData(queryKey, (memories) => memories && change(memories))
  void queryClient.invalidateQueries({ queryKey: procedureUtils.memories.pathKey() })
}
