import { isBrowserKey } from "./isBrowserKey.ts"
import type { Disposition, KeyInput, Report } from "./messages.ts"

const isMac = navigator.platform.startsWith("Mac")
/** Nobody sees the difference. */
const collectingMs = 20

/** Tells the main process of keys, links and focus, and keeps a browser's habits out of the app. */
export function watchInput(report: (report: Report) => void): void {
  const isAltOfPointer = followAlt()
  for (const type of ["keydown", "keyup"] as const) {
    beforePage(type, (event) => {
      // Keys that a script pressed are the page's own affair.
      if (!event.isTrusted) return
      report({ type: "key", isUnhandled: false, key: describeKey(event, type) })
    })
    afterPage(type, (event) => {
      if (!event.isTrusted) return
      const key = describeKey(event, type)
      if (isBrowserKey(key, isMac)) event.preventDefault()
      if (!isAltOfPointer(event)) report({ type: "key", isUnhandled: true, key })
    })
  }
  for (const type of ["click", "auxclick"] as const) {
    afterPage(type, (event) => {
      const link = findLink(event)
      const disposition = link && dispositionOf(link, event)
      if (!disposition) return
      event.preventDefault()
      report({ type: "link", url: link.href, disposition })
    })
  }
  for (const type of ["dragover", "drop"] as const) afterPage(type, refuseDrop)
  const look = collect(() => report({ type: "look" }))
  for (const type of ["focus", "blur", "resize"]) window.addEventListener(type, look)
  document.addEventListener("visibilitychange", look)
}

/** Tells of an Alt key that is released whether the pointer was used with it: then it meant nothing else. */
function followAlt(): (event: KeyboardEvent) => boolean {
  let isUsed = false
  const use = ({ altKey }: MouseEvent): void => {
    isUsed ||= altKey
  }
  for (const type of ["pointerdown", "wheel"] as const) {
    window.addEventListener(type, use, { capture: true, passive: true })
  }
  return ({ key, type, repeat }) => {
    if (key !== "Alt") return false
    if (type === "keydown" && !repeat) isUsed = false
    return type === "keyup" && isUsed
  }
}

/** Events come by the hundred, also from scripts that make them up: one call stands for them all. */
function collect(call: () => void): () => void {
  let isWaiting = false
  return () => {
    if (isWaiting) return
    isWaiting = true
    setTimeout(() => {
      isWaiting = false
      call()
    }, collectingMs)
  }
}

type InputEvents = Pick<
  WindowEventMap,
  "keydown" | "keyup" | "click" | "auxclick" | "contextmenu" | "dragover" | "drop"
>

function beforePage<Type extends keyof InputEvents>(
  type: Type,
  listener: (event: InputEvents[Type]) => void
): void {
  window.addEventListener(type, listener as (event: Event) => void, { capture: true })
}

/** Hears what no listener of the page has prevented or stopped. */
export function afterPage<Type extends keyof InputEvents>(
  type: Type,
  listener: (event: InputEvents[Type]) => void
): void {
  const listen = (event: Event) => {
    if (!event.defaultPrevented) listener(event as InputEvents[Type])
  }
  beforePage(type, () => {
    // Added anew with each event, it comes after all listeners of the page.
    window.removeEventListener(type, listen)
    window.addEventListener(type, listen)
  })
}

function describeKey(event: KeyboardEvent, type: KeyInput["type"]): KeyInput {
  return {
    type,
    key: event.key,
    code: event.code,
    meta: event.metaKey,
    ctrl: event.ctrlKey,
    alt: event.altKey,
    shift: event.shiftKey,
    isRepeat: event.repeat
  }
}

export function findLink(event: MouseEvent): HTMLAnchorElement | undefined {
  return event
    .composedPath()
    .filter((target) => target instanceof HTMLAnchorElement)
    .find(({ href }) => href !== "")
}

const pageSchemes = new Set(["http:", "https:", "blob:", "data:", "javascript:", "about:"])

/** Null for a link that the page follows itself. */
function dispositionOf(link: HTMLAnchorElement, event: MouseEvent): Disposition | null {
  if (event.button > 1 || link.hasAttribute("download")) return null
  if (event.button === 1 || event.ctrlKey || event.metaKey) return "background-tab"
  if (event.shiftKey) return "new-window"
  const staysHere = link.target !== "_blank" && pageSchemes.has(link.protocol)
  return staysHere ? null : "foreground-tab"
}

/** A file or link dropped beside the places that take one would replace the page. */
function refuseDrop(event: DragEvent): void {
  const takesDrops = "input, textarea, [contenteditable]"
  if (event.target instanceof Element && event.target.closest(takesDrops)) return
  event.preventDefault()
  if (event.dataTransfer) event.dataTransfer.dropEffect = "none"
}
