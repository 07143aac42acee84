/*
 * Gives a function that opens a confirm dialog, whose button removes the plugin on the service.
 * Only after that has succeeded are the cached list changed, the page left and the plugin's own
 * reads dropped.
 */
import { useMutation } from "@tanstack/react-query"
import type { Plugin } from "#shared/service/plugins.ts"
import { toast, useSivoConfirmDialog } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { getPluginTitle, PLUGINS_PATH } from "../../../parts/plugins/index.ts"
import { useAppNavigationActions } from "../../../service/navigation/index.ts"
import {
  procedureUtils,
  queryClient,
  removeQueryOnceUnobserved
} from "../../../service/query/index.ts"

const { list, get, shares, remove } = procedureUtils.plugins

/** Removes the plugin that is shown, once the user is sure. */
export function useAskToRemovePlugin(plugin: Plugin): () => void {
  const { id: pluginId } = plugin
  const t = useTranslations("Plugins.detail")
  const { confirm } = useSivoConfirmDialog()
  const { replace } = useAppNavigationActions()
  const { mutateAsync } = useMutation(remove.mutationOptions(), queryClient)

  const removePlugin = async (): Promise<void> => {
    // A failure ends here with a toast: the page stays, the cache is untouched, and the dialog's
    // onClick doesn't reject.
    try {
      await mutateAsync({ pluginId })
    } catch {
      toast.error(t("remove_failed"))
      return
    }
    toast.success(t("removed"))
    // Takes the plugin out at once, so the list that opens next doesn't show it until the re-read
    // below has come. If no list is cached, the updater gives undefined and nothing is written.
    queryClient.setQueryData(
      list.queryKey(),
      (known) => known && { plugins: known.plugins.filter(({ id }) => id !== pluginId) }
    )
    replace(PLUGINS_PATH)
    // The page goes with it: to read it once more would only show that it is gone.
    removeQueryOnceUnobserved(queryClient, get.queryKey({ pluginId }))
    removeQueryOnceUnobserved(queryClient, shares.queryKey({ pluginId }))
    void queryClient.invalidateQueries(list.queryFilter())
  }
  return () =>
    confirm({
      title: t("remove_title", { name: getPluginTitle(plugin) }),
      description: t("remove_description"),
      confirm: { label: t("remove"), isDestructive: true, onClick: removePlugin }
    })
}
