/*
 * Builds the dock menu that lists a session's outputs. The builder is a plain function that gets
 * its texts and actions passed in, and the hook supplies them and remembers the result. Apps are
 * added only in the hook, ahead of the rows, so the builder alone knows nothing of them. The
 * menu's header action opens the full panel.
 */
import { useMemo } from "react"
import { IconArrowRight, IconFileSparkle } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import type { PanelDockMenu, PanelDockMenuItem } from "../../../panels/dock/index.ts"
import type { OutputRow } from "./describeOutputs.ts"
import { KIND_ICONS } from "./outputKinds.tsx"
import type { AppOutput } from "./useAppOutputs.tsx"
import type { OutputActions } from "./useOpenOutputItem.ts"

/** Names the search that finds what came of a session. */
export const ARTIFACTS_SEARCH_SOURCE_ID = "artifacts"

interface OutputDockMenuOptions {
  readonly rows: readonly OutputRow[]
  /**
   * Narrowed to the two texts used here, so a simple function will do where no translations are
   * loaded.
   */
  readonly t: (key: "label" | "open_panel") => string
  readonly opensWebLinksExternally: boolean
  readonly onSelectItem: OutputActions["openItem"]
  readonly onOpenPanel: () => void
}

export const buildOutputDockMenu = ({
  rows,
  t,
  opensWebLinksExternally,
  onSelectItem,
  onOpenPanel
}: OutputDockMenuOptions): PanelDockMenu => ({
  id: "output",
  label: t("label"),
  icon: <IconFileSparkle size={16} />,
  count: rows.length,
  presence: rows.length === 0 ? "none" : "overflow",
  searchSourceId: ARTIFACTS_SEARCH_SOURCE_ID,
  headerAction: {
    label: t("open_panel"),
    icon: <IconArrowRight size={16} />,
    onSelect: onOpenPanel
  },
  items: rows.map((row) => outputMenuItem(row, opensWebLinksExternally, onSelectItem))
})

/**
 * Makes one entry from a described row. Detail and its inline flag are added together, and only if
 * there is a detail; otherwise both keys are absent, not null.
 */
export function outputMenuItem(
  { item, title, tooltip, detail }: OutputRow,
  opensWebLinksExternally: boolean,
  onSelectItem: OutputActions["openItem"]
): PanelDockMenuItem {
  const { url, kind } = item
  const Icon = KIND_ICONS[kind]
  return {
    key: url.href,
    icon: <Icon size={16} />,
    title,
    subtitle: tooltip,
    tooltip,
    ...(detail !== null && { detail, isDetailInline: true }),
    isFinished: false,
    isExternal: opensWebLinksExternally && url.protocol !== "file:",
    // The menu passes on what was held during the choice, and openItem gets it as its second
    // argument, where the panel's rows pass their mouse event.
    onSelect: (held) => onSelectItem(item, held)
  }
}

/** The session's outputs behind a button of the dock. */
export function useOutputDockMenu(
  rows: readonly OutputRow[],
  apps: readonly AppOutput[],
  { opensWebLinksExternally, openItem, openPanel }: OutputActions
): PanelDockMenu {
  const t = useTranslations("Code.session.output")
  return useMemo(() => {
    const menu = buildOutputDockMenu({
      rows,
      t,
      opensWebLinksExternally,
      onSelectItem: openItem,
      onOpenPanel: openPanel
    })
    // Without apps the builder's menu is already complete.
    if (apps.length === 0) return menu
    // The app's open function becomes onSelect as it is. These entries have no subtitle, detail or
    // external mark.
    const items = apps.map(({ key, title, icon, open: onSelect }) => ({
      key,
      title,
      icon,
      onSelect
    }))
    // Count and presence have to be set anew, since the builder saw only the rows. With no rows
    // and two apps it gave 0 and "none"; here that becomes 2 and "overflow".
    return {
      ...menu,
      count: menu.count + apps.length,
      presence: "overflow",
      items: [...items, ...menu.items]
    }
  }, [rows, apps, t, opensWebLinksExternally, openItem, openPanel])
}
