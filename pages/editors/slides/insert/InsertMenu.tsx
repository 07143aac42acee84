/*
 * Offers what can be inserted as a menu, with submenus for shapes, lines and table sizes. Choosing
 * a tool only reports it through onChoose, and nothing is placed on the slide yet. The picture
 * item is different: it starts its own insert and never calls onChoose. The items for text, shapes
 * and lines are built by one function from the constants above the component.
 */
import type { ReactNode } from "react"
import {
  IconImagePlus,
  IconShapeCircle,
  SivoDropdownMenu,
  SivoDropdownMenuContent,
  SivoDropdownMenuItem,
  SivoDropdownMenuSub,
  SivoDropdownMenuSubContent,
  SivoDropdownMenuSubTrigger,
  SivoDropdownMenuTrigger
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { focusSlide } from "../text/textTools.ts"
import { ToolButton } from "../tools/ToolButton.tsx"
import type { BoxTool, InsertTool, LineTool } from "./insertGeometry.ts"
import { TableSizeItem } from "./TableSizeItem.tsx"
import { toolGlyph, toolIcon } from "./toolGlyphs.ts"
import { usePictureInsert } from "./usePictureInsert.ts"

const TEXT: BoxTool = { kind: "text" }
/**
 * The submenu keeps this order, and its trigger takes the icon of the first entry, so the list
 * must not be empty.
 */
const SHAPES = [
  "rect",
  "roundRect",
  "ellipse",
  "triangle",
  "diamond",
  "rightArrow",
  "chevron",
  "star5",
  "wedgeRoundRectCallout"
].map((shape): BoxTool => ({ kind: "shape", shape }))
/**
 * Two entries share the shape straightConnector1 and differ only in hasArrow, so the shape alone
 * does not tell the tools apart.
 */
const LINES: readonly LineTool[] = [
  { kind: "line", shape: "straightConnector1", hasArrow: false },
  { kind: "line", shape: "straightConnector1", hasArrow: true },
  { kind: "line", shape: "bentConnector3", hasArrow: true },
  { kind: "line", shape: "curvedConnector3", hasArrow: true }
]

/** What can be put on a slide. The next press on it says where. */
export function InsertMenu({ onChoose }: { readonly onChoose: (tool: InsertTool) => void }) {
  const t = useTranslations("Slides.insert")
  const { insertChosenPicture } = usePictureInsert()
  // The glyph name is both the React key and the translation key, so each tool in a list needs a
  // name of its own and a text under Slides.insert.
  const itemOf = (tool: InsertTool): ReactNode => (
    <SivoDropdownMenuItem
      key={toolGlyph(tool)}
      icon={toolIcon(tool)}
      onSelect={() => onChoose(tool)}
    >
      {t(toolGlyph(tool))}
    </SivoDropdownMenuItem>
  )
  // The table of 1 by 1 further down is only used to look up the icon. The size that is reported
  // comes from TableSizeItem.
  return (
    <SivoDropdownMenu>
      <SivoDropdownMenuTrigger asChild>
        <ToolButton icon={IconShapeCircle} label={t("menu")} />
      </SivoDropdownMenuTrigger>
      <SivoDropdownMenuContent
        align="start"
        className="min-w-44"
        // By keys the new thing is put there with Enter.
        onCloseAutoFocus={(event) => {
          // Otherwise the menu would give the focus back to its button, where Enter opens the menu
          // again and InsertLayer lets the key pass.
          event.preventDefault()
          focusSlide()
        }}
      >
        {itemOf(TEXT)}
        <SivoDropdownMenuSub>
          <SivoDropdownMenuSubTrigger icon={toolIcon(SHAPES[0]!)}>
            {t("shape")}
          </SivoDropdownMenuSubTrigger>
          <SivoDropdownMenuSubContent>{SHAPES.map(itemOf)}</SivoDropdownMenuSubContent>
        </SivoDropdownMenuSub>
        <SivoDropdownMenuSub>
          <SivoDropdownMenuSubTrigger icon={toolIcon(LINES[0]!)}>
            {t("line_kinds")}
          </SivoDropdownMenuSubTrigger>
          <SivoDropdownMenuSubContent>{LINES.map(itemOf)}</SivoDropdownMenuSubContent>
        </SivoDropdownMenuSub>
        <SivoDropdownMenuSub>
          <SivoDropdownMenuSubTrigger
            icon={toolIcon({ kind: "table", size: { rows: 1, columns: 1 } })}
          >
            {t("table")}
          </SivoDropdownMenuSubTrigger>
          <SivoDropdownMenuSubContent>
            <TableSizeItem onChoose={(size) => onChoose({ kind: "table", size })} />
          </SivoDropdownMenuSubContent>
        </SivoDropdownMenuSub>
        <SivoDropdownMenuItem icon={IconImagePlus} onSelect={() => void insertChosenPicture()}>
          {t("picture")}
        </SivoDropdownMenuItem>
      </SivoDropdownMenuContent>
    </SivoDropdownMenu>
  )
}
