import { useRef } from "react"
import {
  IconShapeCircle,
  SivoButton,
  SivoDropdownMenu,
  SivoDropdownMenuContent,
  SivoDropdownMenuItem,
  SivoDropdownMenuTrigger,
  toast
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useOpenDeck } from "../session/DeckSessionContext.ts"
import type { InsertTool } from "./insertGeometry.ts"
import { insertPresentationImage } from "./insertPresentationImage.ts"

const SHAPES = ["rect", "roundRect", "ellipse", "triangle", "rightArrow", "star5"] as const

/** What can be put on a slide. The next press on it says where. */
export function InsertMenu({ onChoose }: { readonly onChoose: (tool: InsertTool) => void }) {
  const t = useTranslations("Slides.insert")
  const { interaction } = useOpenDeck().session
  const files = useRef<HTMLInputElement>(null)
  const insertPicture = async (file: File | undefined): Promise<void> => {
    if (file && (await insertPresentationImage(interaction, file)) === "no-picture") {
      toast.error(t("no_picture"))
    }
  }
  return (
    <SivoDropdownMenu>
      <SivoDropdownMenuTrigger asChild>
        <SivoButton
          variant="ghost"
          size="sm"
          mode="icon-only"
          icon={IconShapeCircle}
          aria-label={t("menu")}
          title={t("menu")}
        />
      </SivoDropdownMenuTrigger>
      <SivoDropdownMenuContent align="start">
        <SivoDropdownMenuItem onSelect={() => onChoose({ kind: "text" })}>
          {t("text")}
        </SivoDropdownMenuItem>
        {SHAPES.map((shape) => (
          <SivoDropdownMenuItem key={shape} onSelect={() => onChoose({ kind: "shape", shape })}>
            {t(shape)}
          </SivoDropdownMenuItem>
        ))}
        <SivoDropdownMenuItem
          onSelect={() => onChoose({ kind: "table", size: { rows: 3, columns: 3 } })}
        >
          {t("table")}
        </SivoDropdownMenuItem>
        <SivoDropdownMenuItem onSelect={() => files.current?.click()}>
          {t("picture")}
        </SivoDropdownMenuItem>
      </SivoDropdownMenuContent>
      <input
        ref={files}
        hidden
        type="file"
        accept="image/*"
        onChange={({ currentTarget }) => {
          void insertPicture(currentTarget.files?.[0])
          // The same file can be chosen again.
          currentTarget.value = ""
        }}
      />
    </SivoDropdownMenu>
  )
}
