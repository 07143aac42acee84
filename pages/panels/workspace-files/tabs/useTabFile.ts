import type { ScrollPosition } from "#shared/desktop/modules/index.ts"
import type { ModulePanelActions, ModulePanelTab } from "../../dock/index.ts"
import { useHeldBack } from "../useHeldBack.ts"
import { decodeFilePanelInput, FILES_PANEL, type FileView, type TabFile } from "./fileTabs.ts"

const SCROLL_SAVE_DELAY_MS = 400

/** Keeps in a tab how its file was left. What comes when the tab shows another file is forgotten. */
export function useTabFile(panels: ModulePanelActions, instanceId: string) {
  const update = (path: string, change: Partial<TabFile>) => {
    const found = tabFileOf(panels.getTabs(), instanceId, path)
    if (found) panels.update(found.tab, { input: { file: { ...found.file, ...change } } })
  }
  const scrollSave = useHeldBack(
    (path: string, scroll: ScrollPosition) => update(path, { scroll }),
    SCROLL_SAVE_DELAY_MS
  )
  return {
    saveScroll: scrollSave.call,
    flushScroll: scrollSave.flush,
    saveView(path: string, view: FileView) {
      scrollSave.flush()
      update(path, { view })
    }
  }
}

/** The tab of an instance and its file, while that has the path. */
function tabFileOf(
  tabs: readonly ModulePanelTab[],
  instanceId: string,
  path: string
): { readonly tab: ModulePanelTab; readonly file: TabFile } | null {
  const tab = tabs.find((tab) => tab.panelId === FILES_PANEL && tab.instanceId === instanceId)
  const file = tab && decodeFilePanelInput(tab.input)?.file
  return tab && file?.path === path ? { tab, file } : null
}
