/** On a busy machine some time passes between a wish to leave and its question. */
const leavingMs = 5000
/** A navigation that the page itself calls off must not leave the window unguarded for long. */
const pageLeavingMs = 500

/**
 * Makes the browser ask before it closes the window; the main process hears the question and
 * answers it. Moving on to another document asks too, so the app calls the result before it does.
 */
export function guardClosing(): () => void {
  let leavingUntil = 0
  window.addEventListener("beforeunload", (event) => {
    if (performance.now() > leavingUntil) event.preventDefault()
    // Whoever asks again while the next document is on its way means the window.
    leavingUntil = 0
  })
  navigation.addEventListener("navigate", ({ destination, downloadRequest }) => {
    if (destination.sameDocument || downloadRequest !== null) return
    leavingUntil = performance.now() + pageLeavingMs
  })
  return () => {
    leavingUntil = performance.now() + leavingMs
  }
}
