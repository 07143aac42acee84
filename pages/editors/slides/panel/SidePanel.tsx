/*
 * Decides which settings stand beside the slide. It gathers the selected elements and the one
 * whose text is open, and takes the title and the sections from them; with none, the slide's and
 * the deck's settings are shown. Text and shape sections depend on their own hooks returning a
 * look, so both can appear together.
 */
import { splitPresentationCellId } from "#shared/records/presentations/presentationElementIds.ts"
import type { SlideState } from "#shared/records/presentations/PresentationState.ts"
import { cn } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useSelection } from "../selection/useSelection.ts"
import type { ReframingTool } from "../surface/StageTool.ts"
import { textTools } from "../text/textTools.ts"
import { useOpenTextId } from "../text/useOpenTextId.ts"
import { useShapeLook } from "../tools/useShapeLook.ts"
import { useTextLook } from "../tools/useTextLook.ts"
import { ArrangeSection } from "./ArrangeSection.tsx"
import { DeckSection } from "./DeckSection.tsx"
import { kindLabelKey } from "./kindLabelKey.ts"
import { ShapeSection } from "./ShapeSection.tsx"
import { SlideSection } from "./SlideSection.tsx"
import { TableSection } from "./TableSection.tsx"
import { TextSection } from "./TextSection.tsx"

interface SidePanelProps {
  readonly slide: SlideState
  /**
   * isForAll in the tool tells the deck's background from that of this slide.
   */
  readonly onReframe: (tool: ReframingTool) => void
  readonly className?: string
}

/** How what is selected looks. With nothing selected it is the slide, and the whole deck. */
export function SidePanel({ slide, onReframe, className }: SidePanelProps) {
  const t = useTranslations("SlidePanel")
  const says = useTranslations("SlideSelection")
  const { elements: selected, tablePart } = useSelection()
  const openId = useOpenTextId()
  const text = useTextLook()
  const shape = useShapeLook()
  // The open text may be a table cell, so its id is split to find the element it lies in.
  const openShapeId = openId && splitPresentationCellId(openId).shapeId
  // Kept apart from elements, because arranging acts on the selection alone: an element that
  // merely has its text open gets no such section.
  const [firstSelected, ...otherSelected] = selected
  // Filtering the slide's own list keeps its order and counts an element once, even if it is both
  // selected and open. includes compares by identity, so the selection has to hold the same
  // objects as the slide.
  const elements = slide.elements.filter(
    (element) => selected.includes(element) || element.elementId === openShapeId
  )
  const [first, ...others] = elements
  const kind = first && kindLabelKey(first, openId !== null)
  // Without a first element kind is undefined, so that case is settled before kind is used.
  const title = !first
    ? t("nothing")
    : others.length > 0
      ? says("severalSelected", { count: elements.length })
      : kind === "text"
        ? t("text")
        : says(`kinds.${kind!}`)
  return (
    <aside
      {...textTools}
      aria-label={t("label")}
      className={cn(
        "flex flex-col divide-y divide-(--border-default) overflow-y-auto px-3",
        className
      )}
      // The text that is open keeps its caret.
      onMouseDown={(event) => {
        // Preventing the default keeps the browser from moving focus on a press. Inputs are
        // excepted, since they need focus for typing.
        if (!(event.target as Element).closest("input")) event.preventDefault()
      }}
    >
      <h2 className="py-2 text-ui-sm font-medium">{title}</h2>
      {first ? (
        <>
          {text && <TextSection slide={slide} look={text} />}
          {shape && <ShapeSection look={shape} />}
          {first.table && others.length === 0 && (
            <TableSection
              slide={slide}
              element={first}
              cell={first.table.cells.find(({ elementId }) => elementId === openId)}
              part={tablePart}
            />
          )}
          {firstSelected && (
            <ArrangeSection slide={slide} elements={[firstSelected, ...otherSelected]} />
          )}
        </>
      ) : (
        <>
          <SlideSection
            slide={slide}
            onReframe={() => onReframe({ kind: "reframing", isForAll: false })}
          />
          <DeckSection
            slide={slide}
            onReframe={() => onReframe({ kind: "reframing", isForAll: true })}
          />
        </>
      )}
    </aside>
  )
}
