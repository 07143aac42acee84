/*
 * Describes the reads of the plugin pages as query options, so that whoever passes the same
 * procedures and input gets the same cache key. The list can also be looked into without a
 * request: that gives undefined when it isn't cached or doesn't name the plugin.
 */
import type { Plugin, PluginComponentRequest } from "#shared/service/plugins.ts"
import { queryClient } from "../../service/query/index.ts"
import { routeRead, type AppRouteContext } from "../../service/routes/index.ts"

type Procedures = AppRouteContext["procedureUtils"]

export const pluginsListRead = (procedures: Procedures) =>
  routeRead(procedures.plugins.list.queryOptions())

export const pluginRead = (procedures: Procedures, pluginId: string) =>
  routeRead(procedures.plugins.get.queryOptions({ pluginId }))

export const pluginComponentRead = (procedures: Procedures, request: PluginComponentRequest) =>
  routeRead(procedures.plugins.component.queryOptions(request))

/** What a list that was read before already says of a plugin. */
export const getListedPlugin = (procedures: Procedures, pluginId: string): Plugin | undefined =>
  queryClient
    .getQueryData(procedures.plugins.list.queryKey())
    ?.plugins.find(({ id }) => id === pluginId)
