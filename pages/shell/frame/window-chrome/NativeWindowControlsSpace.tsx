import "./windowChrome.css"

/** Lies under the window's own buttons, which are at the right in every language. */
export function NativeWindowControlsSpace() {
  return (
    <div
      aria-hidden
      data-desktop-window-controls=""
      className="pointer-events-none fixed top-0 right-0 h-(--desktop-title-bar-height) w-(--desktop-window-controls-width)"
    />
  )
}
