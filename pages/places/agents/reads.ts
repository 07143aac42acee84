/*
 * Defines the queries for agents in one place, so that loaders and pages use the same keys and
 * share cached answers.
 */
import { routeRead, type AppRouteContext } from "../../service/routes/index.ts"

type Procedures = AppRouteContext["procedureUtils"]

/** What a new agent can begin with. */
export const agentTemplatesRead = (procedures: Procedures) =>
  routeRead(procedures.agent.templates.queryOptions())

export const agentsRead = (procedures: Procedures) =>
  routeRead(procedures.agent.list.queryOptions())

/**
 * The flag is part of the key, so invalidating needs this same read.
 */
export const agentRead = (procedures: Procedures, id: string) =>
  routeRead(procedures.agent.get.queryOptions({ id, includeMemberAccess: true }))
