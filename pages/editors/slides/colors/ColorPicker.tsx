/*
 * Lets somebody try colours in a popover and hands over one choice when it closes. The colour
 * being edited is held as state, and the popover is open exactly while there is one. Sliders and
 * the hex field change it and preview it; swatches preview under the pointer and close with their
 * choice on a click. Every way out leads through one closing function, which gives on a choice, or
 * nothing, and then ends the preview.
 */
import { Direction } from "radix-ui"
import { type KeyboardEvent, type ReactElement, useRef, useState } from "react"
import type { ColorChoice } from "#shared/records/presentations/choices.ts"
import {
  cn,
  isFocusLost,
  SivoButton,
  SivoInput,
  SivoPopover,
  SivoPopoverContent,
  SivoPopoverTrigger
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { usePressElsewhere } from "../menus/usePressElsewhere.ts"
import { targetIndex } from "../rail/railKeys.ts"
import { useDeck, useDeckCommon, useOpenDeck } from "../session/DeckSessionContext.ts"
import { focusSlide, isTextTool, textTools } from "../text/textTools.ts"
import { ColorSliders } from "./ColorSliders.tsx"
import { type Color, colorOf, hexOf, type Hsva, hsvaOf } from "./hsva.ts"
import { usedColors } from "./usedColors.ts"

export interface ColorPickerProps {
  /** Null where there is none, or several. */
  readonly color: ColorChoice | null
  /** What having no colour is called. Absent where there has to be one. */
  readonly noneLabel?: string | undefined
  /** A colour is only tried. Null ends that. */
  readonly onPreview: (color: Color | null) => void
  /** Null for no colour. */
  readonly onChange: (color: ColorChoice | null) => unknown
  /** What opens it. */
  readonly children: ReactElement
}

/**
 * Where the sliders start if there is no colour, or one of the theme, which has no hex of its own
 * here.
 */
const BLACK: Color = { hex: "000000", alpha: 1 }

/** Shows each colour on the slide while somebody looks for one, and gives the last one to the deck. */
export function ColorPicker({ color, noneLabel, onPreview, onChange, children }: ColorPickerProps) {
  const { texts } = useOpenDeck().session
  const [edited, setEdited] = useState<Hsva | null>(null)
  // Tells a colour that was picked from the one the sliders merely started with, so opening and
  // closing again changes nothing.
  const hasPicked = useRef(false)
  // A ref, as one press may ask to close twice before the next render. The second call finds it
  // false and does not give the choice again.
  const isOpen = useRef(false)
  const content = useRef<HTMLDivElement>(null)
  const trigger = useRef<HTMLButtonElement>(null)

  const open = (): void => {
    isOpen.current = true
    hasPicked.current = false
    const { alpha = 1 } = color ?? {}
    setEdited(hsvaOf(color?.kind === "srgb" ? { hex: color.hex, alpha } : BLACK))
  }
  /** Undefined changes nothing. */
  const close = async (choice: ColorChoice | null | undefined): Promise<void> => {
    if (!isOpen.current) return
    isOpen.current = false
    setEdited(null)
    try {
      // The preview lasts until the change is through, or the old colour would show in between. It
      // ends even if the change fails.
      if (choice !== undefined) await onChange(choice)
    } finally {
      onPreview(null)
    }
  }
  // For a press elsewhere, the trigger, Enter and the apply button alike: what was picked is kept,
  // not dropped.
  const closeWithPicked = (): void =>
    void close(edited && hasPicked.current ? choiceOf(colorOf(edited)) : undefined)
  const pick = (hsva: Hsva): void => {
    hasPicked.current = true
    setEdited(hsva)
    onPreview(colorOf(hsva))
  }

  const isShown = edited !== null
  // The trigger counts as inside, since its own press already closes the popover.
  usePressElsewhere(isShown, [content, trigger], closeWithPicked)

  return (
    <SivoPopover
      open={isShown}
      onOpenChange={(willOpen) => (willOpen ? open() : closeWithPicked())}
    >
      <SivoPopoverTrigger asChild ref={trigger}>
        {children}
      </SivoPopoverTrigger>
      <SivoPopoverContent
        ref={content}
        {...textTools}
        className="flex w-63 flex-col gap-3"
        onEscapeKeyDown={(event) => {
          // Left to itself, the popover would close through onOpenChange, which keeps the picked
          // colour. Escape has to drop it.
          event.preventDefault()
          void close(undefined)
        }}
        onCloseAutoFocus={(event) => {
          // Stops the popover from giving the focus back to its trigger, as that is right in some
          // cases only.
          event.preventDefault()
          // From a toolbar one goes on with what is selected.
          if (texts.session || trigger.current?.closest("[role=toolbar]")) focusSlide()
          else if (isFocusLost() || isTextTool(document.activeElement)) {
            // Reached only when the focus is nowhere or still on a text tool. If somebody has
            // already gone to another field, it stays there.
            trigger.current?.focus({ preventScroll: true })
          }
        }}
      >
        {edited && (
          <ColorChoices
            color={color}
            noneLabel={noneLabel}
            edited={edited}
            // Whoever leaves the other colours goes on with their own.
            onPreview={(tried) => onPreview(tried ?? (hasPicked.current ? colorOf(edited) : null))}
            onPick={pick}
            onChoose={(choice) => void close(choice)}
            onApply={closeWithPicked}
          />
        )}
      </SivoPopoverContent>
    </SivoPopover>
  )
}

/**
 * Full opacity is left out: an alpha of 1 gives kind and hex alone, while 0.5 is written along.
 */
const choiceOf = ({ hex, alpha }: Color): ColorChoice => ({
  kind: "srgb",
  hex,
  ...(alpha < 1 && { alpha })
})

interface ColorChoicesProps extends Pick<ColorPickerProps, "color" | "noneLabel" | "onPreview"> {
  readonly edited: Hsva
  readonly onPick: (hsva: Hsva) => void
  readonly onChoose: (choice: ColorChoice | null) => void
  readonly onApply: () => void
}

function ColorChoices({
  color,
  noneLabel,
  edited,
  onPreview,
  onPick,
  onChoose,
  onApply
}: ColorChoicesProps) {
  const t = useTranslations("SlideColors")
  const { slides } = useDeck()
  const common = useDeckCommon()
  // Gathered once per opening, since this component is mounted only while the popover is open. The
  // swatches therefore do not shift under the pointer when the deck changes.
  const [used] = useState(() => usedColors(slides))
  // A theme colour marks no swatch as chosen. Swatches compare their hex as it stands, so it has
  // to be in capitals to match.
  const chosen = color?.kind === "srgb" ? color.hex.toUpperCase() : null
  return (
    <>
      {noneLabel !== undefined && (
        <SivoButton variant="secondary" size="sm" onClick={() => onChoose(null)}>
          {noneLabel}
        </SivoButton>
      )}
      {common && (
        <Swatches
          label={t("theme")}
          chosen={chosen}
          colors={common.themeColors.map(({ scheme, hex }) => ({
            hex,
            label: t(`scheme.${scheme as "bg1"}`),
            choice: { kind: "scheme", scheme }
          }))}
          onPreview={onPreview}
          onChoose={onChoose}
        />
      )}
      <Swatches
        label={t("used")}
        chosen={chosen}
        colors={used.map((hex) => ({ hex, label: `#${hex}`, choice: { kind: "srgb", hex } }))}
        onPreview={onPreview}
        onChoose={onChoose}
      />
      <section aria-label={t("own")} className="flex flex-col gap-2.5">
        <ColorSliders hsva={edited} onChange={onPick} />
        <div className="flex items-center gap-2">
          <HexField edited={edited} onPick={onPick} onApply={onApply} />
          <SivoButton variant="primary" size="sm" onClick={onApply}>
            {t("apply")}
          </SivoButton>
        </div>
      </section>
    </>
  )
}

interface Swatch {
  readonly hex: string
  readonly label: string
  readonly choice: ColorChoice
}

interface SwatchesProps extends Pick<ColorChoicesProps, "onPreview" | "onChoose"> {
  readonly label: string
  readonly chosen: string | null
  readonly colors: readonly Swatch[]
}

/**
 * A group of swatches is one stop for Tab; inside it, keys move the focus. Moving it does not
 * choose or preview a colour.
 */
function Swatches({ label, chosen, colors, onPreview, onChoose }: SwatchesProps) {
  const direction = Direction.useDirection()
  // Not found is -1, which becomes 0: the first swatch takes the Tab stop, or the group could not
  // be reached by keyboard.
  const chosenAt = Math.max(
    0,
    colors.findIndex(({ hex }) => hex === chosen)
  )
  const pressKey = (event: KeyboardEvent<HTMLElement>): void => {
    const all = [...event.currentTarget.querySelectorAll("button")]
    const at = all.indexOf(document.activeElement as HTMLButtonElement)
    const target = targetIndex(event.key, at, all.length, direction)
    // Other keys, such as Enter on a swatch, keep what they do by default.
    if (target === undefined) return
    event.preventDefault()
    all[target]?.focus()
  }
  // Has to stay below the hook above, which must run on every render.
  if (colors.length === 0) return null
  return (
    <section aria-label={label} className="flex flex-col gap-1.5" onKeyDown={pressKey}>
      <h3 className="text-ui-xs text-subtle">{label}</h3>
      <div className="grid grid-cols-10 gap-1" onPointerLeave={() => onPreview(null)}>
        {colors.map(({ hex, label: name, choice }, place) => (
          <button
            key={name}
            type="button"
            tabIndex={place === chosenAt ? 0 : -1}
            aria-label={name}
            title={name}
            aria-pressed={hex === chosen}
            className={cn(
              "aspect-square rounded-xs inset-ring inset-ring-control",
              hex === chosen && "outline-2 outline-offset-1 outline-(--border-focus)"
            )}
            style={{ background: `#${hex}` }}
            onPointerEnter={() => onPreview({ hex, alpha: 1 })}
            onClick={() => onChoose(choice)}
          />
        ))}
      </div>
    </section>
  )
}

function HexField({
  edited,
  onPick,
  onApply
}: Pick<ColorChoicesProps, "edited" | "onPick" | "onApply">) {
  const t = useTranslations("SlideColors")
  // While not null, the field shows this text instead of the edited colour, so half a number is
  // not overwritten as it is typed. Leaving the field brings the colour back.
  const [typed, setTyped] = useState<string | null>(null)
  const write = (text: string): void => {
    setTyped(text)
    const hex = text.trim().replace(/^#/, "")
    // "#12ab3" has five digits and picks nothing; a sixth makes it a colour. The opacity stays as
    // the slider has it, since a hex says nothing of it.
    if (/^[\da-f]{6}$/i.test(hex)) onPick({ ...hsvaOf({ hex, alpha: edited.a }) })
  }
  return (
    <SivoInput
      dir="ltr"
      aria-label={t("hex")}
      spellCheck={false}
      className="flex-1"
      value={typed ?? `#${hexOf(edited)}`}
      onChange={({ currentTarget }) => write(currentTarget.value)}
      onBlur={() => setTyped(null)}
      onKeyDown={(event) => {
        if (event.key !== "Enter") return
        // The text that gets the colour has the focus at once, and would end its line there.
        event.preventDefault()
        // Applies the last colour that was picked. Unfinished text in the field does not count.
        onApply()
      }}
    />
  )
}
