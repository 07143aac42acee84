/*
 * Supplies the actions for the list of outputs. A picked item goes into the dock's queue, then
 * through pickItem, which calls back into the opener made here. The opener puts files in preview
 * tabs and leaves other addresses to the app's link handling. The memo keeps the actions the same
 * until one of its dependencies changes.
 */
import { useMemo } from "react"
import { fileLinkName } from "#shared/desktop/links/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { usePanelActions, type HeldKeys } from "../../../panels/dock/index.ts"
import { useModuleLinkCommands, useOpenUriWith } from "../../../parts/links/index.ts"
import type { OutputItem } from "./describeOutputs.ts"
import { OUTPUT_PANEL_KIND, OUTPUT_PREVIEW_PANEL_KIND } from "./outputPanelKinds.ts"
import type { OutputTabInput } from "./outputTabInput.ts"
import { pickItem, type OutputOpener } from "./pickItem.ts"
import { usePickQueue } from "./usePickQueue.ts"

export interface OutputActions {
  /** Whether web pages leave the app. */
  readonly opensWebLinksExternally: boolean
  readonly openItem: (item: OutputItem, held: HeldKeys) => void
  /** Shows the list. */
  readonly openPanel: () => void
}

/** Opens outputs beside the session, and with a modifier key in the program that the system has for them. */
export function useOpenOutputItem(): OutputActions {
  const t = useTranslations("Code.session.output")
  const { openUri } = useOpenUriWith(useModuleLinkCommands(), "artifact_card", "toast")
  const actions = usePanelActions()
  const queue = usePickQueue()
  return useMemo(() => {
    // The kind doubles as the instance id, so each call names the same single list. Previews use
    // the file's href instead, which gives each file a tab of its own.
    const outputTab = (input: OutputTabInput) => ({
      kind: OUTPUT_PANEL_KIND,
      instanceId: OUTPUT_PANEL_KIND,
      title: t("label"),
      input
    })
    const opener: OutputOpener = {
      actions,
      outputTab,
      async openUri(url, { invertTarget }) {
        if (url.protocol !== "file:") return openUri(url, { invertTarget })
        const { href: instanceId } = url
        const tab = { kind: OUTPUT_PREVIEW_PANEL_KIND, instanceId, title: fileLinkName(url) }
        // A held modifier skips the tab, and a falsy result from openTab falls back to openUri as
        // well. invertTarget is not passed on here, since it has already decided between tab and
        // program.
        return (!invertTarget && actions.openTab(tab)) || openUri(url)
      }
    }
    return {
      opensWebLinksExternally: true,
      openItem({ url }, { ctrlKey, metaKey }) {
        // Starts once the pick before it has settled. A failure is logged by the queue and does
        // not hold up the next pick.
        queue.add(() => pickItem(opener, url, ctrlKey || metaKey))
      },
      openPanel: () => void actions.openTab(outputTab({ previewTabId: null }))
    }
  }, [t, openUri, actions, queue])
}
