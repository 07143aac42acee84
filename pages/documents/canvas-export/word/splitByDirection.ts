const RIGHT = String.raw`[\u0590-\u08ff\ufb1d-\ufdff\ufe70-\ufefc]`
const LEFT = String.raw`(?!${RIGHT})\p{L}`

/** From a letter to the last one of its direction, with the numbers and signs in between. */
const stretchFrom = (letter: string): RegExp =>
  new RegExp(String.raw`(${letter}(?:[^\p{L}]*(?:${letter}|[\p{N}\p{M}]))*)`, "u")

const fromTheRight = new RegExp(RIGHT, "u")
const stretchToTheLeft = stretchFrom(RIGHT)
const stretchToTheRight = stretchFrom(LEFT)

/** As browsers decide it: the first letter counts. */
export const isRightToLeft = (text: string): boolean =>
  fromTheRight.test(/\p{L}/u.exec(text)?.[0] ?? "")

export interface Stretch {
  readonly text: string
  readonly isRightToLeft: boolean
}

/**
 * Word processors set the signs of a run in the run's direction, whatever stands around them: so each stretch
 * of the other direction gets a run of its own, and all else goes with the paragraph.
 */
export const splitByDirection = (text: string, isParagraphRightToLeft: boolean): Stretch[] =>
  text
    .split(isParagraphRightToLeft ? stretchToTheRight : stretchToTheLeft)
    .map((stretch, index) => ({
      text: stretch,
      isRightToLeft: isParagraphRightToLeft === (index % 2 === 0)
    }))
    .filter((stretch) => stretch.text !== "")
