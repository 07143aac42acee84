/*
 * Renders the choices for one part of a look. The coat goes to the shape canvas, while the other
 * axes turn their words into hidden radio inputs, each in a label that shows a colour swatch or a
 * still avatar. The component keeps no selection of its own: what is checked follows from the look
 * passed in, and a pick hands a complete new look to onPick, so the mark moves once the parent
 * passes that look back.
 */
import { useId } from "react"
import { KivetAvatar } from "../KivetAvatar.tsx"
import type { KivetLook, LookAxis } from "../looks.ts"
import type { ColourWay } from "../themes.ts"
import type { ChonkLookPickerProps } from "./ChonkLookPicker.tsx"
import { KivetShapeCanvas } from "./KivetShapeCanvas.tsx"
import { useLookTexts } from "./useLookTexts.ts"
import { WaySwatch } from "./WaySwatch.tsx"

export interface LookAxisGroupProps extends Omit<ChonkLookPickerProps, "axes"> {
  readonly axis: LookAxis
  readonly words: readonly KivetLook[LookAxis][]
}

/** One part of a look: each choice shows this bot with it. */
export function LookAxisGroup({
  botId,
  name,
  axis,
  words,
  look,
  onPick,
  isLocked
}: LookAxisGroupProps) {
  const t = useLookTexts()
  // The radios share it as their name, which makes the browser treat them as one group; a fixed
  // name could let two groups in one form uncheck each other.
  const group = useId()
  return (
    <fieldset disabled={isLocked} className="min-w-0">
      <legend className="pb-1 text-ui-xs font-medium text-muted">
        {t(`axis.${axis}`)}
        <span className="sr-only">{` · ${name}`}</span>
      </legend>
      {axis === "coat" ? (
        <KivetShapeCanvas
          botId={botId}
          look={look}
          onPick={(coat) => onPick({ ...look, coat })}
          isLocked={isLocked}
        />
      ) : (
        <div className="-mx-1 flex flex-wrap gap-0.5">
          {words.map((word) => {
            // Replaces one axis and keeps the rest, so the preview shows exactly the look that a
            // pick reports.
            const withWord = { ...look, [axis]: word }
            return (
              <label
                key={word}
                title={t(`word.${word}`)}
                className="cursor-pointer rounded-control p-1 hover:bg-state-hover has-checked:bg-card has-checked:inset-ring has-checked:inset-ring-control has-disabled:cursor-default has-disabled:opacity-50 outline-(--border-focus) has-focus-visible:outline-2"
              >
                <input
                  type="radio"
                  name={group}
                  checked={look[axis] === word}
                  aria-label={t(`word.${word}`)}
                  className="sr-only"
                  onChange={() => onPick(withWord)}
                />
                {axis === "way" ? (
                  <WaySwatch way={word as ColourWay} />
                ) : (
                  <KivetAvatar
                    botId={botId}
                    name=""
                    size="inbox-card"
                    state="idle"
                    look={withWord}
                    isStill
                  />
                )}
              </label>
            )
          })}
        </div>
      )}
    </fieldset>
  )
}
