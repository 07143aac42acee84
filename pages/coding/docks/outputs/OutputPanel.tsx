/*
 * Draws the list of a session's outputs: the apps first, then files and pages, as rows of one
 * look. Clicks go to the app's own open function or to the shared openItem. Which row is marked is
 * not kept here but read from the dock's state, so the mark follows the tabs. If there are neither
 * apps nor rows, a status text takes the place of the list.
 */
import type { MouseEvent, ReactNode } from "react"
import { cn, IconExternalLink, SivoTypographyP } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { PanelTabFrame, usePanelSnapshot } from "../../../panels/dock/index.ts"
import { KIND_ICONS } from "./outputKinds.tsx"
import { OUTPUT_PANEL_KIND } from "./outputPanelKinds.ts"
import { outputTabInputOf } from "./outputTabInput.ts"
import { useAppOutputs } from "./useAppOutputs.tsx"
import { useOpenOutputItem } from "./useOpenOutputItem.ts"
import { useSessionOutputRows } from "./useSessionOutputRows.ts"

/** All that a session has made for people to look at. What is chosen opens beside the list. */
export function OutputPanel() {
  const t = useTranslations("Code.session.output")
  const apps = useAppOutputs()
  const rows = useSessionOutputRows()
  const { opensWebLinksExternally, openItem } = useOpenOutputItem()
  // Goes from the list's tab to the id of the preview tab in its input, and from there to that
  // tab's instanceId, which is compared with the address of each row. If the list has no valid
  // input, or the preview tab has been closed, the result is undefined and no row is marked.
  const shownHref = usePanelSnapshot(({ state }) => {
    const list = [...state.tabs.values()].find(({ kind }) => kind === OUTPUT_PANEL_KIND)
    return state.tabs.get(outputTabInputOf(list?.input)?.previewTabId ?? "")?.instanceId
  })
  if (apps.length === 0 && rows.length === 0) {
    return (
      <SivoTypographyP role="status" size="sm" variant="muted" className="p-4">
        {t("none")}
      </SivoTypographyP>
    )
  }
  return (
    <PanelTabFrame>
      <ul aria-label={t("label")} className="p-2">
        {apps.map(({ key, title, icon, open }) => (
          <Row key={key} icon={icon} title={title} onClick={open} />
        ))}
        {rows.map(({ item, title, tooltip, detail }) => {
          // The address serves as key and as the value to compare with the shown tab. Files never
          // get the external mark, even where web links open outside.
          const { url, kind } = item
          const Icon = KIND_ICONS[kind]
          return (
            <Row
              key={url.href}
              icon={<Icon size={16} />}
              title={title}
              tooltip={tooltip}
              detail={detail}
              isShown={url.href === shownHref}
              isExternal={opensWebLinksExternally && url.protocol !== "file:"}
              onClick={(event) => openItem(item, event)}
            />
          )
        })}
      </ul>
    </PanelTabFrame>
  )
}

interface RowProps {
  readonly icon: ReactNode
  readonly title: string
  readonly tooltip?: string
  /**
   * Null or left out, the row has a single line. It is filled for rows whose titles would
   * otherwise be the same.
   */
  readonly detail?: string | null
  /** It was opened last. */
  readonly isShown?: boolean
  readonly isExternal?: boolean
  /**
   * Gets the mouse event itself, because openItem takes it as its second argument.
   */
  readonly onClick: (event: MouseEvent) => void
}

/**
 * Titles and details stand in bdi elements, so that a name in a right-to-left script does not
 * reorder the text around it. For a row that is not shown, aria-current becomes undefined and is
 * left off the button.
 */
const Row = ({ icon, title, tooltip, detail, isShown, isExternal, onClick }: RowProps) => (
  <li>
    <button
      type="button"
      title={tooltip}
      aria-current={isShown || undefined}
      onClick={onClick}
      className={cn(
        "flex w-full items-center gap-2 rounded-control px-2 py-1.5 text-start text-ui-sm hover:bg-state-hover",
        isShown && "bg-state-pressed"
      )}
    >
      <span aria-hidden className="shrink-0 text-muted">
        {icon}
      </span>
      <span className="min-w-0 flex-1">
        <bdi className="block truncate">{title}</bdi>
        {detail && <bdi className="block truncate text-ui-xs text-subtle">{detail}</bdi>}
      </span>
      {isExternal && <IconExternalLink size={14} aria-hidden className="shrink-0 text-subtle" />}
    </button>
  </li>
)
