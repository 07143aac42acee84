/** The keys by which people move focus, as against a script that puts it somewhere. */
const FOCUS_NAVIGATION_KEYS: ReadonlySet<string> = new Set([
  "Tab",
  "ArrowUp",
  "ArrowDown",
  "ArrowLeft",
  "ArrowRight",
  "Home",
  "End",
  "PageUp",
  "PageDown"
])

let isIgnoringScriptedFocus = false
let isFocusNavigation = false

/** Begins to watch keys and pointer, once for the life of the page. */
export function ignoreScriptedFocus(): void {
  if (isIgnoringScriptedFocus) return
  isIgnoringScriptedFocus = true
  document.addEventListener(
    "keydown",
    (event) => {
      isFocusNavigation = FOCUS_NAVIGATION_KEYS.has(event.key)
    },
    true
  )
  document.addEventListener("pointerdown", forget, true)
  window.addEventListener("blur", forget)
}

function forget(): void {
  isFocusNavigation = false
}

/** Whether focus moves because somebody pressed a key for it. */
export function isFocusMovedByKey(): boolean {
  return isFocusNavigation
}
