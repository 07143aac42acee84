/*
 * Mounts three cards and a composer, answers one card and checks which control has the focus then.
 * A second call has to leave a focus alone that already sits on a button.
 */
import { expect, it } from "vitest"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { focusAfterCardAction } from "./focusAfterCardAction.ts"

// Answering c of a, b, c wraps round to a; an id that isn't listed starts at the first open card;
// without another open card the composer takes over.
it.each([
  { open: ["a", "b", "c"], answered: "b", focused: "c" },
  { open: ["a", "b", "c"], answered: "c", focused: "a" },
  { open: ["a", "b"], answered: "gone", focused: "a" },
  { open: ["c"], answered: "c", focused: "composer" }
])("leads from $answered to $focused where $open wait", async ({ open, answered, focused }) => {
  await mount(
    <>
      <ul>
        {["a", "b", "c"].map((id) => (
          <li key={id} data-ask-id={id} data-open={open.includes(id) ? "" : undefined}>
            <button type="button">{id}</button>
          </li>
        ))}
      </ul>
      <form>
        <textarea aria-label="composer" />
      </form>
    </>
  )
  const list = document.querySelector("ul")!
  const go = () => focusAfterCardAction(list, document.querySelector("form"), answered)
  go()
  const now = document.activeElement
  expect(now?.getAttribute("aria-label") ?? now?.textContent).toBe(focused)

  // Whoever has gone elsewhere stays there.
  const other = list.querySelector("button")!
  other.focus()
  go()
  expect(document.activeElement).toBe(other)
})
