import type { MemoryFilter } from "#shared/service/memories.ts"
import { routeRead, type AppRouteContext } from "../../service/routes/index.ts"

type Procedures = AppRouteContext["procedureUtils"]

/** Whether the assistant remembers at all. */
export const memoriesFeatureRead = (procedures: Procedures) =>
  routeRead(procedures.memories.feature.queryOptions())

/** Null reads all. */
export const memoriesRead = (procedures: Procedures, filter: MemoryFilter) =>
  routeRead(procedures.memories.list.queryOptions(filter))

export const memoriesMetricsRead = (procedures: Procedures) =>
  routeRead(procedures.memories.metrics.queryOptions())
