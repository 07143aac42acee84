/*
 * Draws one group at its box: a strip with tabs and buttons on top, and below it a slot that takes
 * the rest of the height. The slot stays empty, since tab content is drawn elsewhere and laid over
 * it; it serves as a drop target and as a mark in the DOM from which the strip's height can be
 * measured. The buttons read the panel state through snapshots and change it through actions, so
 * nothing here holds state of its own. The primary pane uses the same slot without a frame.
 */
import { useDroppable } from "@dnd-kit/core"
import { useMemo } from "react"
import { appCommands, type SivoKeybinding } from "#shared/desktop/keybindings/index.ts"
import {
  IconArrowsReduceDiagonal,
  IconExpand,
  IconPlus,
  IconXmark,
  SivoButton,
  SivoButtonTooltip,
  type IconComponent
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useSivoKeybindingLabel } from "../../../base/keybindings/index.ts"
import { openNewTabInGroup, PANEL_NEW_TAB_KIND } from "../dock/newTab.ts"
import { usePanelContext, usePanelSnapshot } from "../dock/PanelContext.ts"
import { getPanelTabTitle } from "../dock/PanelContribution.ts"
import { usePanelInternalActions, usePanelTabClosable } from "../dock/panelHooks.ts"
import type { PanelDndData } from "../drag/PanelDndData.ts"
import type { PanelGroup } from "../layout/PanelLayoutNode.ts"
import { PanelTabStrip } from "./PanelTabStrip.tsx"
import { boxStyle, type PanelBox } from "./placePanels.ts"

/** The height of a strip, which the content of its tabs leaves free. */
export const PANEL_STRIP_PX = 36

export interface PanelGroupFrameProps {
  readonly group: PanelGroup
  readonly box: PanelBox
  /** Whether the group had the focus last. */
  readonly isFocused: boolean
}

/** A group's strip, and the place below it for what its active tab shows. */
export function PanelGroupFrame({ group, box, isFocused }: PanelGroupFrameProps) {
  // The layer around the frames lets pointer events through, so the section has to take them back.
  // The strip's `h-9` must stay as high as `PANEL_STRIP_PX`: tab content is placed in the same
  // box, that many pixels further down, and would otherwise cover the strip or leave a gap.
  return (
    <section
      data-panel-group-id={group.id}
      data-panel-focused={isFocused ? "" : undefined}
      style={boxStyle(box)}
      className="pointer-events-auto absolute flex flex-col bg-default"
    >
      <div className="flex h-9 shrink-0 items-center gap-0.5 pe-2 inset-shadow-[0_-1px_var(--border-default)]">
        <PanelTabStrip group={group} />
        <GroupButtons group={group} />
      </div>
      <PaneSlot nodeId={group.id} allowCenter className="min-h-0 flex-1" />
    </section>
  )
}

export interface PaneSlotProps {
  /**
   * The id of a group or of the primary node.
   */
  readonly nodeId: string
  /** Whether a dragged tab can join what is shown here. */
  readonly allowCenter: boolean
  readonly className?: string
  readonly style?: React.CSSProperties
}

/** The place of a pane's content, which lies over it. */
export function PaneSlot({ nodeId, allowCenter, className, style }: PaneSlotProps) {
  // Stays the same object until the id or the flag changes, so a plain render hands dnd-kit
  // nothing new.
  const data = useMemo(
    (): PanelDndData => ({ type: "pane", nodeId, allowCenter }),
    [nodeId, allowCenter]
  )
  // dnd-kit tells drop targets apart by id. The prefix keeps a pane's id from meeting that of a
  // tab, which starts with `tab `.
  const { setNodeRef } = useDroppable({ id: `pane ${nodeId}`, data })
  return <div ref={setNodeRef} data-panel-slot={nodeId} className={className} style={style} />
}

function GroupButtons({ group }: { readonly group: PanelGroup }) {
  const t = useTranslations("Panels")
  const context = usePanelContext()
  const { closeTabFromUser, toggleMaximized } = usePanelInternalActions()
  // Does not ask which group is maximized: in that view no other group is placed, so the buttons
  // on screen belong to the maximized one.
  const isMaximized = usePanelSnapshot(({ view }) => view.kind === "maximized")
  // Undefined once the active tab is gone from the state. The label below uses `||`, so an empty
  // title is replaced by the "untitled" text as well.
  const title = usePanelSnapshot(({ state }) => {
    const tab = state.tabs.get(group.activeTabId)
    return tab && getPanelTabTitle(tab, context.registry)
  })
  const isClosable = usePanelTabClosable(group.activeTabId)
  return (
    <>
      {context.registry.has(PANEL_NEW_TAB_KIND) && (
        <GroupButton
          icon={IconPlus}
          label={t("new_tab")}
          command={appCommands.newTab}
          onClick={() => openNewTabInGroup(context, group.id)}
        />
      )}
      <GroupButton
        icon={isMaximized ? IconArrowsReduceDiagonal : IconExpand}
        label={isMaximized ? t("restore") : t("maximize")}
        onClick={() => toggleMaximized(group.id)}
      />
      {isClosable && (
        <GroupButton
          icon={IconXmark}
          label={t("close_tab", { title: title || t("untitled") })}
          command={appCommands.closeTab}
          onClick={() => void closeTabFromUser(group.activeTabId)}
        />
      )}
    </>
  )
}

interface GroupButtonProps {
  readonly icon: IconComponent
  /**
   * Both the tooltip's text and the accessible name, as the button itself shows only an icon.
   */
  readonly label: string
  /** Does the same from the keyboard. */
  readonly command?: SivoKeybinding
  readonly onClick: () => void
}

/**
 * `command` is only shown in the tooltip. It binds no key here, and a click runs `onClick` alone.
 */
function GroupButton({ icon, label, command, onClick }: GroupButtonProps) {
  return (
    <SivoButton
      variant="ghost"
      size="xs"
      mode="icon-only"
      icon={icon}
      aria-label={label}
      onClick={onClick}
    >
      <SivoButtonTooltip>
        {label}
        {command && <Shortcut command={command} />}
      </SivoButtonTooltip>
    </SivoButton>
  )
}

function Shortcut({ command }: { readonly command: SivoKeybinding }) {
  // When `primary` is null the tooltip keeps its label and shows no keys. The keys are set left to
  // right even on a right-to-left page, so that their order holds.
  const { primary } = useSivoKeybindingLabel(command)
  return (
    primary !== null && (
      <span data-slot="shortcut" dir="ltr" className="tracking-wider text-inverted-muted">
        {primary}
      </span>
    )
  )
}
