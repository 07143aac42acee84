/*
 * Draws a slider whose values the parent holds, with a thumb for each value. The root notes how it
 * was last acted on, and each thumb notes when it gains or loses focus; both meet in two states
 * here. Only the focused thumb is told the interaction, and it turns that into data attributes
 * that the styles read. The order of events matters: the root listens in the capture phase, so a
 * press is noted before the focus that it causes.
 */
import { Slider } from "radix-ui"
import { useState, type ComponentProps } from "react"
import { useControlTexts } from "../field/controlTexts.ts"
import { sliderVariants } from "./sliderVariants.ts"

/** How the slider was last acted on. */
type SliderInteraction = "press" | "drag" | "keyboard" | null

/**
 * `defaultValue` is left out because the value is always the parent's, and `children` and
 * `asChild` because the track and the thumbs are drawn here.
 */
export interface SivoSliderProps extends Omit<
  ComponentProps<typeof Slider.Root>,
  "value" | "defaultValue" | "children" | "asChild"
> {
  /** One value for each thumb. */
  readonly value: readonly number[]
  /**
   * Gives both the visible text and `aria-valuetext`. Without it the bare number is shown and no
   * `aria-valuetext` is set.
   */
  readonly formatValue?: ((value: number) => string) | undefined
  /** Whether a thumb that moves says its value above itself. */
  readonly showsValue?: boolean | undefined
  /** The names of the thumbs, where there are several. */
  readonly thumbLabels?: readonly string[] | undefined
  /**
   * Wins over `disabled` when both are given: `disabled` with `isDisabled={false}` leaves the
   * slider enabled.
   */
  readonly isDisabled?: boolean | undefined
  readonly isInvalid?: boolean | undefined
}

export function SivoSlider({
  value,
  formatValue,
  showsValue = false,
  thumbLabels,
  disabled,
  isDisabled = disabled,
  isInvalid,
  className,
  "aria-label": label,
  ...sliderProps
}: SivoSliderProps) {
  // `|| undefined` leaves the attribute out for `false` instead of writing "false".
  const ownTexts = { "aria-label": label, "aria-invalid": isInvalid || undefined }
  // What the hook returns wins over the slider's own texts. The `id` is taken out because it may
  // stand only once in a page: the first thumb gets it.
  const { id, ...thumbTexts } = { ...ownTexts, ...useControlTexts(ownTexts) }
  const [focusedIndex, setFocusedIndex] = useState<number | null>(null)
  const [interaction, setInteraction] = useState<SliderInteraction>(null)
  const styles = sliderVariants()
  return (
    <Slider.Root
      {...sliderProps}
      value={[...value]}
      disabled={isDisabled}
      onPointerDownCapture={() => setInteraction("press")}
      onPointerMove={({ buttons }) => {
        // A pointer that merely passes over has no buttons down, and a move turns into a drag only
        // after a press.
        if (buttons !== 0 && interaction === "press") setInteraction("drag")
      }}
      onKeyDownCapture={() => setInteraction("keyboard")}
      className={styles.base({ className })}
    >
      <Slider.Track className={styles.track()}>
        <Slider.Range className={styles.range()} />
      </Slider.Track>
      {value.map((thumbValue, index) => (
        <SliderControl
          // oxlint-disable-next-line react/no-array-index-key -- a thumb is its place among the others
          key={index}
          {...thumbTexts}
          {...(thumbLabels && { "aria-label": thumbLabels[index] })}
          id={index === 0 ? id : undefined}
          thumbValue={thumbValue}
          formattedValue={formatValue?.(thumbValue)}
          showsValue={showsValue}
          interaction={focusedIndex === index ? interaction : null}
          onFocus={() => {
            setFocusedIndex(index)
            // Nobody has pressed anything: the focus came by the keyboard.
            setInteraction((last) => last ?? "keyboard")
          }}
          onBlur={() => {
            // Both are cleared, so that an old press is not taken for the cause of the next focus,
            // which would then show no ring.
            setFocusedIndex(null)
            setInteraction(null)
          }}
        />
      ))}
    </Slider.Root>
  )
}

interface SliderControlProps extends ComponentProps<typeof Slider.Thumb> {
  /**
   * Shown as it is when there is no formatted text.
   */
  readonly thumbValue: number
  readonly formattedValue: string | undefined
  readonly showsValue: boolean
  /** None while the thumb has no focus. */
  readonly interaction: SliderInteraction
}

/**
 * One thumb with its handle and, if wanted, its value. The data attributes are empty strings
 * because the styles ask only whether they are there. The value stays in the tree while it is
 * hidden, so its opacity can fade, and it is `aria-hidden` because `aria-valuetext` already says
 * it.
 */
function SliderControl({
  thumbValue,
  formattedValue,
  showsValue,
  interaction,
  ...thumbProps
}: SliderControlProps) {
  const styles = sliderVariants()
  return (
    <Slider.Thumb
      {...thumbProps}
      data-slot="slider-thumb"
      data-value-visible={interaction ? "" : undefined}
      data-focus-ring={interaction === "keyboard" ? "" : undefined}
      aria-valuetext={formattedValue}
      className={styles.thumb()}
    >
      <span aria-hidden className={styles.handle()} />
      {showsValue && (
        <span aria-hidden className={styles.value()}>
          {formattedValue ?? thumbValue}
        </span>
      )}
    </Slider.Thumb>
  )
}
