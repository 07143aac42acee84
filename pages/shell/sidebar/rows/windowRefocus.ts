let guardedRows = 0
let isAwaitingFirstClick = false

const onFocus = (): void => {
  isAwaitingFirstClick = true
}

/** The row that handles the click still has to see the flag, so it goes after the event. */
const onClick = (): void => {
  setTimeout(() => {
    isAwaitingFirstClick = false
  })
}

/** Watches for the click that brings the window back. Gives the function that ends it. */
export function guardRefocusClicks(): () => void {
  if (guardedRows === 0) {
    isAwaitingFirstClick = false
    addEventListener("focus", onFocus)
    addEventListener("click", onClick, { capture: true })
  }
  guardedRows++
  return () => {
    guardedRows--
    if (guardedRows > 0) return
    removeEventListener("focus", onFocus)
    removeEventListener("click", onClick, { capture: true })
  }
}

export const isAwaitingRefocusClick = (): boolean => isAwaitingFirstClick
