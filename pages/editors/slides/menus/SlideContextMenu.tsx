import { type MouseEvent, type ReactNode, useState } from "react"
import type { SlideState, TableCellState } from "#shared/records/presentations/PresentationState.ts"
import {
  SivoContextMenu,
  SivoContextMenuContent,
  SivoContextMenuTrigger
} from "../../../base/design-system/index.ts"
import { isFullSlidePresentationElement, type MountedSlide } from "../../slides-presenter/index.ts"
import { ClipboardMenuItems, useChosenClipboardCommand } from "../clipboard/ClipboardMenuItems.tsx"
import type { SlideActions } from "../rail/useSlideActions.ts"
import { pressedLevel } from "../selection/groupLevels.ts"
import { useSelection } from "../selection/useSelection.ts"
import { useOpenDeck } from "../session/DeckSessionContext.ts"
import { elementAt, textOwnerIn } from "../surface/elementAt.ts"
import { focusSlide, textTools } from "../text/textTools.ts"
import { ElementMenuItems } from "./ElementMenuItems.tsx"
import { SlideMenuItems } from "./SlideMenuItems.tsx"

interface SlideContextMenuProps extends Pick<SlideActions, "onSlideAction"> {
  readonly slide: SlideState
  /** Null until the slide is drawn. */
  readonly mounted: MountedSlide | null
  readonly children: ReactNode
}

/** What can be done with what lies under the pointer, or with what is selected for whoever comes by keys. */
export function SlideContextMenu({
  slide,
  mounted,
  onSlideAction,
  children
}: SlideContextMenuProps) {
  const { interaction, texts } = useOpenDeck().session
  const {
    elements: [first, ...others]
  } = useSelection()
  const [cell, setCell] = useState<TableCellState>()
  const { choose, runChosen } = useChosenClipboardCommand()
  /** Whoever writes in a cell means that one. */
  const chooseOpenCell = (): void => {
    const openId = texts.session?.paragraph.target.elementId
    for (const element of slide.elements) {
      const open = element.table?.cells.find(({ elementId }) => elementId === openId)
      if (!open) continue
      interaction.selectElement(element)
      setCell(open)
    }
  }
  const choosePlace = (event: MouseEvent): void => {
    setCell(undefined)
    // As far as the browser tells, a key is a mouse without a button, in the middle of what has the focus.
    if (event.button === -1) {
      chooseOpenCell()
      return
    }
    // Beside a table lie the buttons that have chosen a part of it.
    const isForPart = (event.target as Element).closest("[data-table-part]") !== null
    if (isForPart || !mounted) return
    const met = elementAt(mounted, slide, event)
    if (!met || isFullSlidePresentationElement({ bounds: met.bounds, slide })) {
      interaction.clearSelection()
      return
    }
    const { selectedIds } = interaction.getSnapshot()
    const target = pressedLevel(slide, met, selectedIds)
    interaction.selectElement(target)
    const owner = textOwnerIn(met, slide, mounted, event)
    setCell(met.table?.cells.find(({ elementId }) => elementId === owner?.elementId))
  }
  return (
    <SivoContextMenu>
      <SivoContextMenuTrigger className="absolute inset-0" onContextMenu={choosePlace}>
        {children}
      </SivoContextMenuTrigger>
      <SivoContextMenuContent
        {...textTools}
        onCloseAutoFocus={(event) => {
          event.preventDefault()
          focusSlide()
          void runChosen()
        }}
      >
        <ClipboardMenuItems onChoose={choose} canCopy={first !== undefined} />
        {first ? (
          <ElementMenuItems slide={slide} elements={[first, ...others]} cell={cell} />
        ) : (
          <SlideMenuItems slideId={slide.slideId} onSlideAction={onSlideAction} />
        )}
      </SivoContextMenuContent>
    </SivoContextMenu>
  )
}
