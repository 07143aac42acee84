/*
 * Presses F6 in a small window with a header, a closed sidebar, a main area and two panels, and
 * follows the focus by the text of the focused button.
 */
import { createPortal } from "react-dom"
import { expect, it } from "vitest"
import { userEvent } from "vitest/browser"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { useAreaKeys } from "./useAreaKeys.ts"

/**
 * The inert sidebar and the hidden panel hold buttons that must never get the focus.
 */
function Window() {
  useAreaKeys()
  // Tests are drawn into a main area of their own.
  return createPortal(
    <>
      <header>
        <button>menu</button>
      </header>
      <aside data-sidebar="sidebar">
        <div inert>
          <button>closed</button>
        </div>
      </aside>
      <main>
        <button>first</button>
        <button>second</button>
        <div data-side-panel="">
          <button>document</button>
        </div>
        <div data-panel-content="a">
          <button>panel</button>
        </div>
        <div data-panel-content="b" style={{ visibility: "hidden" }}>
          <button>behind</button>
        </div>
      </main>
    </>,
    document.body
  )
}

async function press(keys: string): Promise<string | null | undefined> {
  await userEvent.keyboard(keys)
  return document.activeElement?.textContent
}

it("leads round the open areas, and back to where the focus was in each", async () => {
  await mount(<Window />)
  // Counting from 0 this is "second": menu, closed and first come before it.
  document.querySelectorAll("button")[3]!.focus()
  expect(await press("{F6}")).toBe("document")
  expect(await press("{F6}")).toBe("panel")
  expect(await press("{F6}")).toBe("menu")
  // The round has come back to the main area, which gives the focus to "second", where it was, and
  // not to its first button.
  expect(await press("{F6}")).toBe("second")
  // Backwards from the main area the closed sidebar is passed over as well.
  expect(await press("{Shift>}{F6}{/Shift}")).toBe("menu")
})
