import { notFound } from "@tanstack/react-router"
import type { PluginComponentKind } from "#shared/records/plugins/pluginComponentKinds.ts"
import { pluginComponentNameSchema, pluginIdSchema } from "#shared/records/plugins/pluginIds.ts"
import {
  loadRouteReads,
  throwIfRouteReadRefused,
  type AppRouteContext
} from "../../service/routes/index.ts"
import { readPlugin } from "./readPlugin.ts"
import { pluginComponentRead } from "./reads.ts"

export interface PluginComponentRoute {
  readonly context: AppRouteContext
  readonly params: { readonly pluginId: string; readonly componentName: string }
}

/** The loader of the pages that show one kind of a plugin's components. */
export const createPluginComponentLoader =
  (kind: PluginComponentKind) =>
  async ({ context, params }: PluginComponentRoute): Promise<void> => {
    const { pluginId, componentName: name } = params
    const isNamedRight =
      pluginIdSchema.safeParse(pluginId).success &&
      pluginComponentNameSchema.safeParse(name).success
    if (!isNamedRight) throw notFound()
    const { queryClient, procedureUtils } = context
    const component = pluginComponentRead(procedureUtils, { kind, name, pluginId })
    await Promise.all([
      readPlugin(context, pluginId),
      loadRouteReads({ required: [queryClient.ensureQueryData(component)] })
    ])
    throwIfRouteReadRefused(queryClient, component.queryKey)
  }
