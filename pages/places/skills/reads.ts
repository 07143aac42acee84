/*
 * Describes how the list, one skill and its shares are read, with the procedures handed in, so
 * that whoever reads them uses the same queries.
 */
import { routeRead, type AppRouteContext } from "../../service/routes/index.ts"

type Procedures = AppRouteContext["procedureUtils"]

export const skillsListRead = (procedures: Procedures) =>
  routeRead(procedures.skills.list.queryOptions())

export const skillRead = (procedures: Procedures, skillId: string) =>
  routeRead(procedures.skills.get.queryOptions({ skillId }))

/** For those who own the skill. */
export const skillSharesRead = (procedures: Procedures, skillId: string) =>
  routeRead(procedures.skills.shares.queryOptions({ skillId }))
