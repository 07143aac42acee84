/*
 * Sends a switch to the host and keeps the cached plugin lists in step with it. A success is
 * written into them at once and then checked by a re-read. A refusal that names colliding plugins
 * opens a dialog, which can send the same change again with leave to turn those off; other
 * failures end in a toast.
 */
import { useMutation, type QueryKey } from "@tanstack/react-query"
import { TRPCClientError } from "@trpc/client"
import { z } from "zod"
import type {
  LocalPlugin,
  LocalPluginList,
  LocalPluginSwitch
} from "#shared/records/local-plugins/LocalPlugin.ts"
import { toast, useSivoConfirmDialog } from "../../../../base/design-system/index.ts"
import { useFormatter, useTranslations } from "../../../../base/i18n/index.ts"
import { getPluginTitle, getTitles, type PluginDirectory } from "../../../../parts/plugins/index.ts"
import { UNREACHABLE_KEY, useOptionalCodeTRPC } from "../../../../service/code-procedures/index.ts"
import { queryClient } from "../../../../service/query/index.ts"
import { withSwitched } from "../model/withSwitched.ts"

/** One after the other: what somebody chose last is also what is done last. */
const scope = { id: "local-plugins" }

/** Switches a plugin on or off. If it can't be on beside others, the user decides. */
export function useSwitchLocalPlugin(
  directory: PluginDirectory
): (plugin: LocalPlugin, enabled: boolean) => void {
  const t = useTranslations("Plugins.local.switch")
  const format = useFormatter()
  const { confirm } = useSivoConfirmDialog()
  const procedures = useOptionalCodeTRPC()?.sessionConfig
  // Without procedures this key stands in, so the cache calls below still have a filter. The
  // mutation then has no function to run, rejects, and ends in the toast.
  const plugins: { readonly queryKey: QueryKey } = procedures?.listHostPlugins.queryFilter() ?? {
    queryKey: UNREACHABLE_KEY
  }
  const { mutateAsync } = useMutation(
    {
      ...procedures?.setHostPluginEnabled.mutationOptions(),
      scope,
      // The switch would jump back before the list has come again, or when that fails.
      onSuccess: (_answer, change: LocalPluginSwitch) =>
        queryClient.setQueriesData<LocalPluginList>(
          plugins,
          (list) => list && withSwitched(list, change)
        ),
      // The promise is not returned on purpose: the mutation would otherwise wait for the re-read,
      // and with it the next switch in the same scope.
      onSettled: () => void queryClient.invalidateQueries(plugins)
    },
    queryClient
  )
  return (plugin, enabled) => {
    const { name, projectId, directoryPath } = plugin
    const title = getPluginTitle(plugin)
    const change: LocalPluginSwitch = { name, projectId, directoryPath, enabled }
    const sayNot = () => toast.error(t(enabled ? "not_on" : "not_off", { name: title }))
    // Each call has its own promise, so a refusal is matched with its own plugin even when several
    // switches are queued.
    mutateAsync(change).catch((error: unknown) => {
      const others = readCollisions(error)
      if (others.length === 0) {
        sayNot()
        return
      }
      const names = format.list(getTitles(directory, others))
      confirm({
        title: t("collision", { names }),
        description: t("collision_description", { name: title, names }),
        confirm: {
          label: t("collision_confirm"),
          // Turning on A is refused with ["B"]; once confirmed, the same change goes out again
          // with turnOffCollisions. If that fails too, there is only the toast and no second
          // question.
          onClick: () => mutateAsync({ ...change, turnOffCollisions: true }).catch(sayNot)
        }
      })
    })
  }
}

/**
 * Errors of another shape fail to parse and count as no collision. The names are those the host
 * knows; getTitles turns them into what the user reads.
 */
const collisionSchema = z.object({
  reason: z.literal("config_change_refused"),
  configChangeReason: z.literal("namespace_collision"),
  collidesWith: z.array(z.string())
})

/** Names of the plugins for which a switch was refused. */
const readCollisions = (error: unknown): readonly string[] =>
  (error instanceof TRPCClientError && collisionSchema.safeParse(error.data).data?.collidesWith) ||
  []
