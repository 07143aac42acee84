/*
 * Holds the selector-based answer of the focus helpers against what the browser itself does. One
 * section mixes elements that can take the focus with disabled, hidden, inert and plain ones, and
 * those expected to be found carry an id, so the lists can be compared as ids.
 */
import { expect, it } from "vitest"
import { mount } from "../gallery/mount.tsx"
import { findFocusable, findTabStops } from "./findFocusable.ts"

const idsOf = (elements: readonly HTMLElement[]) => elements.map(({ id }) => id)

/**
 * Really moves the focus. An element that refuses it leaves the focus where it was, so the
 * comparison is false.
 */
const isFocused = (element: HTMLElement): boolean => {
  element.focus()
  return document.activeElement === element
}

it("finds what really takes the focus, and what the Tab key stops at", async () => {
  await mount(
    <section>
      <a href="#link" id="link">
        link
      </a>
      <a>no link</a>
      <button id="button">button</button>
      <button disabled>off</button>
      <fieldset disabled>
        <input aria-label="off with its group" />
      </fieldset>
      <input type="hidden" />
      <input type="file" hidden aria-label="chosen by a button" />
      <div style={{ visibility: "hidden" }}>
        <button>unseen</button>
      </div>
      <div inert>
        <textarea aria-label="behind a dialog" />
      </div>
      <div id="text" contentEditable suppressContentEditableWarning>
        text
      </div>
      <div contentEditable={false}>fixed</div>
      <div id="tab" role="tab" tabIndex={-1}>
        another tab
      </div>
      <button id="busy" aria-disabled>
        busy
      </button>
    </section>
  )
  const section = document.querySelector("section")!
  const focusable = findFocusable(section)
  expect(idsOf(focusable)).toEqual(["link", "button", "text", "tab", "busy"])
  // Tries every descendant, not just the candidates, so an element that the selector forgets fails
  // here too.
  expect(idsOf([...section.querySelectorAll<HTMLElement>("*")].filter(isFocused))).toEqual(
    idsOf(focusable)
  )
  // `tab` drops out by its -1. A missing tabindex reads as `Number(null)`, which is 0, so the
  // others stay.
  expect(idsOf(findTabStops(section))).toEqual(["link", "button", "text", "busy"])
  expect(idsOf(findFocusable(section, "button"))).toEqual(["button", "busy"])
})
