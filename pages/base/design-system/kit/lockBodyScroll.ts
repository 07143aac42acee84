let holders = 0
let savedOverflow = ""

/** Keeps the page behind from scrolling until every holder has called its release, each once. */
export function lockBodyScroll(): () => void {
  const { style } = document.body
  if (holders === 0) {
    savedOverflow = style.overflow
    style.overflow = "hidden"
  }
  holders++
  let isHeld = true
  return () => {
    if (!isHeld) return
    isHeld = false
    holders--
    if (holders > 0) return
    style.overflow = savedOverflow
    savedOverflow = ""
  }
}
