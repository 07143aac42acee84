/*
 * Shows the loading indicators in their sizes, colours and percentages, next to skeleton blocks
 * and the message for a failed load. All examples are static and take no props; the default export
 * names them for the gallery.
 */
import type { GallerySection } from "../gallery/GallerySection.ts"
import { SivoFlex } from "../layout/SivoFlex.tsx"
import { LoadFailure } from "../load-failure/LoadFailure.tsx"
import { SivoLoader, type SivoLoaderProps } from "./SivoLoader.tsx"
import { SivoSkeleton } from "./SivoSkeleton.tsx"

const variants: readonly SivoLoaderProps["variant"][] = [
  "default",
  "brand",
  "info",
  "success",
  "warning",
  "danger",
  "currentColor"
]

/**
 * Both lists contain the key "default". They don't clash, since React compares keys only within
 * one array.
 */
function Loaders() {
  return (
    <SivoFlex alignItems="center" gap={4}>
      {(["xs", "sm", "default", "lg"] as const).map((size) => (
        <SivoLoader key={size} size={size} />
      ))}
      {variants.map((variant) => (
        <SivoLoader key={variant} variant={variant} />
      ))}
    </SivoFlex>
  )
}

/**
 * The ends matter here: 0 leaves the bare ring, without an arc, and 100 closes it.
 */
function Progress() {
  return (
    <SivoFlex alignItems="center" gap={4}>
      {[0, 10, 40, 75, 100].map((value) => (
        <SivoLoader key={value} size="lg" variant="brand" value={value} />
      ))}
    </SivoFlex>
  )
}

/**
 * The growing delays let the pulse run down the lines one after the other.
 */
function Skeletons() {
  return (
    <SivoFlex direction="column" gap={2} className="w-45">
      <SivoSkeleton className="h-2.5 w-1/2" />
      <SivoSkeleton className="h-2.5" style={{ animationDelay: "100ms" }} />
      <SivoSkeleton className="h-2.5 w-4/5" style={{ animationDelay: "200ms" }} />
    </SivoFlex>
  )
}

const Failure = () => <LoadFailure text="The runs couldn’t be loaded." onRetry={() => {}} />

export default {
  title: "Loading",
  examples: { Loaders, Progress, Skeletons, Failure }
} satisfies GallerySection
