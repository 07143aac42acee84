import { findFirstControl } from "../../../base/design-system/index.ts"

/** On the element that wraps one setting; its value is the setting's search id. */
const TARGET = "data-setting"
/** On a container that can be hidden: "shown" or "inactive". */
const INSET = "data-settings-inset"
/** On the same container: the section that it shows. */
const INSET_TAB = "data-settings-section"
const FLASH_ID = "settings-search-flash"

/**
 * Goes out on the way to a setting that was found, with its id as the detail. A section that hides
 * some of its rows hears it on the dialog, on its way down, and shows them.
 */
export const SETTINGS_SEARCH_REVEAL_EVENT = "settings-search-reveal"

/** A section may have to load before its settings are there. */
const patienceMs = 3000

/** For an element that shows one setting. */
export function settingsSearchTargetProps(searchId: string) {
  return { [TARGET]: searchId }
}

/** For the element around a section. */
export function settingsInsetProps(section: string, isShown: boolean) {
  return { [INSET]: isShown ? "shown" : "inactive", [INSET_TAB]: section }
}

/** Brings a setting into sight and gives it the focus, if it shows up below `root` in time. */
export async function revealSetting(root: HTMLElement, id: string, tab: string): Promise<void> {
  root.dispatchEvent(new CustomEvent(SETTINGS_SEARCH_REVEAL_EVENT, { detail: id }))
  const target = await waitForTarget(root, id, tab)
  if (!target) return
  await Promise.all(expansionsAround(root, target))
  if (target.isConnected) reveal(target)
}

function waitForTarget(root: HTMLElement, id: string, tab: string): Promise<HTMLElement | null> {
  const found = findShownTarget(root, id, tab)
  if (found) return Promise.resolve(found)
  return new Promise((resolve) => {
    const end = (target: HTMLElement | null) => {
      observer.disconnect()
      clearTimeout(timer)
      resolve(target)
    }
    const observer = new MutationObserver(() => {
      const target = findShownTarget(root, id, tab)
      if (target) end(target)
    })
    observer.observe(root, { childList: true, subtree: true, attributes: true })
    const timer = setTimeout(() => end(null), patienceMs)
  })
}

/** The first element of a setting that is not hidden; `tab` chooses between sections that share it. */
export function findShownTarget(root: HTMLElement, id: string, tab?: string): HTMLElement | null {
  const targets = root.querySelectorAll<HTMLElement>(`[${TARGET}="${CSS.escape(id)}"]`)
  return (
    [...targets].find((target) => {
      if (target.closest(`[${INSET}=inactive]`)) return false
      const isInInset = target.closest(`[${INSET}]`) !== null
      if (
        tab !== undefined &&
        isInInset &&
        !target.closest(`[${INSET_TAB}="${CSS.escape(tab)}"]`)
      ) {
        return false
      }
      const inert = target.closest("[inert]")
      return !inert || !root.contains(inert)
    }) ?? null
  )
}

/** The ends of all movements that still change where the element is. */
function expansionsAround(root: HTMLElement, element: HTMLElement): Promise<unknown>[] {
  const ends: Promise<unknown>[] = []
  for (let at: HTMLElement | null = element; at && at !== root; at = at.parentElement) {
    for (const animation of at.getAnimations()) {
      if (animation.id !== FLASH_ID) ends.push(animation.finished.catch(() => {}))
    }
  }
  return ends
}

function reveal(element: HTMLElement): void {
  const isStill = matchMedia("(prefers-reduced-motion: reduce)").matches
  element.scrollIntoView({ block: "center", behavior: isStill ? "instant" : "smooth" })
  findFirstControl(element)?.focus({ preventScroll: true })
  element.animate(
    [
      { backgroundColor: "var(--bg-marker)", borderRadius: "6px" },
      { backgroundColor: "transparent", borderRadius: "6px" }
    ],
    { id: FLASH_ID, duration: 1600, easing: "ease-out" }
  )
}
