/*
 * Draws samples of the text components for the gallery. The examples are components without props,
 * gathered under their titles in the default export, where `satisfies` checks the record against
 * `GallerySection`. Only the typewriter example keeps state of its own: an index into `thoughts`,
 * moved on by a button.
 */
import { useState } from "react"
import { SivoButton } from "../button/SivoButton.tsx"
import type { GallerySection } from "../gallery/GallerySection.ts"
import { SivoFlex } from "../layout/SivoFlex.tsx"
import { SivoForeignWords } from "./SivoForeignWords.tsx"
import { SivoTypewriterText } from "./SivoTypewriterText.tsx"
import {
  SivoTypography,
  SivoTypographyH1,
  SivoTypographyH2,
  SivoTypographyH3,
  SivoTypographyH4,
  SivoTypographyP,
  SivoTypographySpan
} from "./SivoTypography.tsx"

/**
 * The first heading names its size, since no tag has "4xl" by default. The others show the
 * defaults of their tags, from "2xl" for h1 down to "default" for h4, which is the one here that
 * speaks in the plain voice.
 */
function Headings() {
  return (
    <SivoFlex direction="column" gap={3}>
      <SivoTypography tag="h2" size="4xl">
        Four hours, forty minutes
      </SivoTypography>
      <SivoTypographyH1>What an open door costs</SivoTypographyH1>
      <SivoTypographyH2>The page speaks in ink</SivoTypographyH2>
      <SivoTypographyH3>Delete 4 chats?</SivoTypographyH3>
      <SivoTypographyH4>Reading size</SivoTypographyH4>
    </SivoFlex>
  )
}

/**
 * `as const` keeps the names as literal types; as plain strings they would not fit `size`. The
 * largest size, "4xl", is shown among the headings instead.
 */
function Sizes() {
  return (
    <SivoFlex direction="column" gap={1.5}>
      {(["2xs", "xs", "sm", "default", "lg", "xl", "2xl"] as const).map((size) => (
        <SivoTypographySpan key={size} size={size}>
          The tools speak plainly, 0123456789
        </SivoTypographySpan>
      ))}
    </SivoFlex>
  )
}

/**
 * "subtle" and "hint" come out alike, as both stand for the class `text-subtle`. The inverted text
 * is kept out of the list because it needs a ground of its own to be seen against.
 */
function Colours() {
  const variants = ["default", "muted", "subtle", "hint", "destructive", "success"] as const
  return (
    <SivoFlex gap={4} wrap="wrap">
      {variants.map((variant) => (
        <SivoTypographySpan key={variant} size="sm" variant={variant}>
          {variant}
        </SivoTypographySpan>
      ))}
      <SivoTypographySpan size="sm" variant="inverted" className="rounded-xs bg-inverted px-1.5">
        inverted
      </SivoTypographySpan>
    </SivoFlex>
  )
}

/**
 * Weight, slant and font are separate variants, so each sample sets just one of them beside its
 * size.
 */
function Weights() {
  return (
    <SivoFlex gap={4} wrap="wrap">
      {(["normal", "medium", "semibold", "bold"] as const).map((weight) => (
        <SivoTypographySpan key={weight} size="sm" weight={weight}>
          {weight}
        </SivoTypographySpan>
      ))}
      <SivoTypographySpan size="sm" italic>
        italic
      </SivoTypographySpan>
      <SivoTypographySpan size="sm" font="mono">
        hours_left(room=4.0)
      </SivoTypographySpan>
    </SivoFlex>
  )
}

/**
 * The narrow column is what forces the cut. With `dir="rtl"` the line ends on the left, so the
 * dots of the Arabic sample belong there.
 */
function Truncated() {
  return (
    <SivoFlex direction="column" gap={1} className="w-60">
      <SivoTypographyP size="sm" truncate>
        Names for the washed-rind cheese, with a glass of good juice
      </SivoTypographyP>
      <SivoTypographyP size="sm" truncate lang="ar" dir="rtl">
        انقطاع الكهرباء في غرفة التبريد ليلة الثاني عشر من مارس
      </SivoTypographyP>
    </SivoFlex>
  )
}

/**
 * Both texts go through the shimmer layers, the second with the light off, as when a task has just
 * ended.
 */
function Shimmering() {
  return (
    <SivoFlex gap={4}>
      <SivoTypographySpan size="sm" variant="muted" isShimmering>
        Looking up holding times
      </SivoTypographySpan>
      <SivoTypographySpan size="sm" variant="muted" isShimmering={false}>
        Looked up holding times
      </SivoTypographySpan>
    </SivoFlex>
  )
}

/**
 * The second text begins with the whole of the first, so the step between them only adds to the
 * end; the third shares no beginning with either. The emoji takes two UTF-16 units, which a cut by
 * string index could split.
 */
const thoughts = [
  "The compressor was off for four hours",
  "The compressor was off for four hours 🧀 and forty minutes",
  "Door openings explain the rest"
]

/**
 * The index runs 0, 1, 2 and back to 0. The 3 has to match the length of `thoughts`: a fourth text
 * would not be reached without changing it.
 */
function Typewriter() {
  const [index, setIndex] = useState(0)
  return (
    <SivoFlex alignItems="center" gap={3}>
      <SivoButton size="sm" variant="secondary" onClick={() => setIndex((index + 1) % 3)}>
        Next
      </SivoButton>
      <SivoTypewriterText text={thoughts[index] ?? ""} />
    </SivoFlex>
  )
}

/**
 * The path is set to run from left to right whatever the direction of the page. The explicit space
 * is needed because JSX drops the line break after "from".
 */
const WordsOfOthers = () => (
  <p>
    Delete <SivoForeignWords>“notes.txt” to “old.txt”</SivoForeignWords> from{" "}
    <SivoForeignWords dir="ltr">~/Documents</SivoForeignWords>?
  </p>
)

export default {
  title: "Text",
  examples: {
    "Words of others": WordsOfOthers,
    Headings,
    Sizes,
    Colours,
    Weights,
    Truncated,
    Shimmering,
    Typewriter
  }
} satisfies GallerySection
