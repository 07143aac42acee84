/*
 * Lays a frame over one element of the page and lets pointer or keyboard move it until something
 * is picked or the picking is cancelled. Listeners on the window catch the input before the page
 * does and pass it to press, point and click, which set the look, an element with its measured
 * frame, or call back. The element is found below the picker's own layer, which carries an
 * attribute to be told apart by.
 */
import { useEffect, useState } from "react"
import { createPortal } from "react-dom"
import { cn, useSivoStableCallback } from "../../../base/design-system/index.ts"
import { readAccessibleName } from "../content/readNames.ts"
import { readRole } from "../content/readRole.ts"
import { DEFAULT_INTERNAL_REPORT_MESSAGES } from "../messages.ts"
import { SELECTION_HIGHLIGHT_COLOR, SELECTION_HIGHLIGHT_FILL } from "../selectionHighlight.ts"
import { REPORT_UI_ATTRIBUTE } from "../typedText.ts"
import { stepThroughElements, type Step } from "./stepThroughElements.ts"

export interface ElementPickerProps {
  readonly onPick: (element: Element) => void
  readonly onCancel: () => void
}

const steps: Readonly<Record<string, Step>> = {
  ArrowUp: "larger",
  ArrowDown: "smaller",
  ArrowRight: "next",
  ArrowLeft: "previous"
}

const texts = DEFAULT_INTERNAL_REPORT_MESSAGES.picker
/**
 * Marks the layer, so that findAt skips it and everything in it. Without the mark, the pointer
 * would find the picker itself.
 */
const ownUi = { [REPORT_UI_ATTRIBUTE]: "" }

/**
 * Frames what the pointer or the keyboard comes to. The page itself hears of nothing meanwhile, so that an open menu
 * or dialog stays as it is and can be picked, too.
 */
export function ElementPicker({ onPick, onCancel }: ElementPickerProps) {
  // The first look is measured once, on mount. Element and frame change together, so the frame
  // can't belong to another element.
  const [{ element, frame }, setLook] = useState(() => lookAt(findFirst()))
  const press = useSivoStableCallback(({ key, shiftKey }: KeyboardEvent): void => {
    // Tab goes forward and Shift+Tab back, like the right and left arrows. A key without a meaning
    // here does nothing, but the page doesn't hear of it either.
    const step = key === "Tab" ? (shiftKey ? "previous" : "next") : steps[key]
    if (key === "Escape") onCancel()
    else if (key === "Enter") onPick(element)
    else if (step) setLook(lookAt(stepThroughElements(element, step)))
  })
  // Where nothing can be found under the pointer, the frame stays on the last element.
  const point = useSivoStableCallback(({ clientX, clientY }: MouseEvent): void => {
    const found = findAt(clientX, clientY)
    if (found) setLook(lookAt(found))
  })
  // Looks at the place of the click anew, since the pointer may not have moved since the page or
  // the keyboard changed the framed element. If nothing is there, the framed one is picked.
  const click = useSivoStableCallback(({ clientX, clientY }: MouseEvent): void =>
    onPick(findAt(clientX, clientY) ?? element)
  )
  useEffect(() => {
    // One signal ends all the listeners below, so the cleanup needs no list of them. A changed
    // onCancel also takes them all down and adds them again.
    const listening = new AbortController()
    const { signal } = listening
    const hear = <Name extends keyof WindowEventMap>(
      name: Name,
      handle?: (event: WindowEventMap[Name]) => void
    ): void =>
      addEventListener(
        name,
        (event) => {
          // Both are needed: the first keeps the browser from acting, such as following a link or
          // moving the focus, and the second keeps the event from the page's own handlers.
          event.preventDefault()
          event.stopImmediatePropagation()
          handle?.(event)
        },
        { capture: true, signal }
      )
    // These have no handler but must be swallowed all the same: many menus and dialogs close on a
    // press outside them, before any click arrives.
    for (const name of ["pointerdown", "pointerup", "mousedown", "mouseup", "keyup"] as const)
      hear(name)
    hear("keydown", press)
    hear("pointermove", point)
    hear("click", click)
    // A right click leaves the picker instead of opening the browser's menu.
    hear("contextmenu", onCancel)
    // Measures the same element again, as its frame is out of date once something scrolls or the
    // window changes size. Scroll events of inner containers don't bubble, hence the capture
    // phase. These two listeners swallow nothing, so scrolling still works.
    const follow = (): void => setLook((look) => lookAt(look.element))
    addEventListener("scroll", follow, { capture: true, signal })
    addEventListener("resize", follow, { signal })
    return () => listening.abort()
  }, [press, point, click, onCancel])
  // Measured from the window's edge, which fits the fixed layer that the frame is drawn in. The
  // hint goes to the other half: with y 500, height 100 and a window of 800, the middle is at 550,
  // beyond 400, so the hint is at the top.
  const { x, y, width, height } = frame
  const name = readAccessibleName(element, readRole(element))
  // What is looked at must not lie under the hint.
  const hintPlace = y + height / 2 > innerHeight / 2 ? "top-3" : "bottom-3"
  return createPortal(
    <div {...ownUi} className="pointer-events-auto fixed inset-0 z-tooltip cursor-crosshair">
      <div
        data-testid="report-frame"
        className="absolute rounded-sm outline-2"
        style={{
          left: x,
          top: y,
          width,
          height,
          backgroundColor: SELECTION_HIGHLIGHT_FILL,
          outlineColor: SELECTION_HIGHLIGHT_COLOR
        }}
      />
      <section
        aria-label={texts.label}
        className={cn(
          "absolute inset-x-3 mx-auto w-fit max-w-150 rounded-card-md bg-overlay p-3 text-ui-sm shadow-menu ring-1 ring-darker",
          hintPlace
        )}
      >
        <p>{texts.hint}</p>
        <p role="status" className="truncate text-subtle">
          {[readRole(element) ?? element.localName, name].join(" ")}
        </p>
      </section>
    </div>,
    document.body
  )
}

const lookAt = (element: Element) => ({ element, frame: element.getBoundingClientRect() })

/** Where the keyboard was. */
function findFirst(): Element {
  // With nothing focused, browsers name the body as active. The page's main part is then a better
  // start, and the body is the last resort, so there is always an element.
  const { activeElement } = document
  return activeElement && activeElement !== document.body
    ? activeElement
    : (document.querySelector("main") ?? document.body)
}

/** An icon counts as the button that it stands on. */
const findAt = (x: number, y: number): Element | undefined =>
  document
    .elementsFromPoint(x, y)
    .find((found) => found instanceof HTMLElement && !found.closest(`[${REPORT_UI_ATTRIBUTE}]`))
