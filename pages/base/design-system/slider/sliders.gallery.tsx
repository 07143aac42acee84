/*
 * Shows the slider in the gallery with one thumb, with two, invalid and disabled, each example
 * keeping its own value.
 */
import { useState } from "react"
import type { GallerySection } from "../gallery/GallerySection.ts"
import { SivoFlex } from "../layout/SivoFlex.tsx"
import { SivoSlider, type SivoSliderProps } from "./SivoSlider.tsx"

/**
 * The given value only starts the state; a later change of the prop is not followed.
 * `onValueChange` stands after the spread, so one passed in is replaced.
 */
function OwnValue({ value: first, ...props }: SivoSliderProps) {
  const [value, setValue] = useState(first)
  return <SivoSlider {...props} value={value} onValueChange={setValue} />
}

function States() {
  return (
    <SivoFlex direction="column" gap={5} className="max-w-70 pt-6">
      <OwnValue aria-label="Volume" value={[40]} />
      <OwnValue
        aria-label="Cold room"
        value={[4, 9]}
        max={20}
        showsValue
        thumbLabels={["Coldest", "Warmest"]}
        formatValue={(degrees) => `${degrees} °C`}
      />
      <OwnValue aria-label="Wrong" value={[80]} isInvalid />
      <OwnValue aria-label="Off" value={[60]} isDisabled />
    </SivoFlex>
  )
}

export default { title: "Sliders", examples: { States } } satisfies GallerySection
