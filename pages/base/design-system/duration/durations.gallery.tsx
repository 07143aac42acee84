/*
 * Sets three durations against the three formats in a table, one row for each value.
 */
import type { GallerySection } from "../gallery/GallerySection.ts"
import { DAY, HOUR, MINUTE } from "./formatDuration.ts"
import { SivoDuration } from "./SivoDuration.tsx"

const formats = ["badge", "compact", "detailed"] as const

/**
 * The values fall into different units: 1200 stays in milliseconds, 90 minutes round to 2 hours,
 * and 3 days 4 hours lose the 4 hours except in `detailed`.
 */
function Formats() {
  return (
    <table>
      <tbody>
        {[1200, 90 * MINUTE, 3 * DAY + 4 * HOUR].map((value) => (
          <tr key={value} className="h-7">
            {formats.map((format) => (
              <td key={format} className="pe-8">
                <SivoDuration value={value} format={format} />
              </td>
            ))}
          </tr>
        ))}
      </tbody>
    </table>
  )
}

export default { title: "Durations", examples: { Formats } } satisfies GallerySection
