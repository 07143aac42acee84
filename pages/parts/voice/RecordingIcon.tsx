/*
 * Draws a small dot from two stacked layers, the lower of which carries the pulse class.
 */
import "./recording-icon.css"

/** The app listens. */
export function RecordingIcon() {
  return (
    <span aria-hidden className="relative inline-block size-2 shrink-0">
      <span className="recording-pulse absolute inset-0 rounded-full bg-ribbon opacity-75" />
      <span className="absolute inset-0 rounded-full bg-ribbon opacity-75" />
    </span>
  )
}
