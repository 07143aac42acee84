/*
 * Drives a mounted sidebar with real pointer and keyboard input and reads its width from where the
 * page beside it begins. Before a test the window gets a width with room for both, and what
 * earlier ones stored is dropped. A restart is played by unmounting and mounting again, so that
 * what the second mount knows comes from cookies or `localStorage`.
 */
import { beforeEach, expect, it } from "vitest"
import { page, userEvent } from "vitest/browser"
import { mount } from "../gallery/mount.tsx"
import { useSivoSidebar } from "./SidebarContext.ts"
import { SivoSidebar } from "./SivoSidebar.ts"

function Window() {
  return (
    <SivoSidebar.Provider
      cookieName="test-sidebar"
      sidebarWidthCookieName="test-sidebar-width"
      className="h-dvh"
    >
      <SivoSidebar.Root>
        <SivoSidebar.MenuButton>New chat</SivoSidebar.MenuButton>
      </SivoSidebar.Root>
      <SivoSidebar.Inset data-testid="page">
        <Toggle />
        <div data-page-field>
          <input aria-label="Message" />
        </div>
      </SivoSidebar.Inset>
    </SivoSidebar.Provider>
  )
}

function Toggle() {
  return <button onClick={useSivoSidebar({ required: true }).toggleSidebar}>Toggle</button>
}

const edge = page.getByRole("separator")
const toggle = page.getByRole("button", { name: "Toggle" })

/** Where the page begins is how wide the sidebar is. */
function sidebarWidth(): number {
  return (page.getByTestId("page").element() as HTMLElement).offsetLeft
}

/**
 * `x` is told from the left of the body. The tests expect exactly `x` as the width, so the press,
 * 6 pixels into the handle, has to land on the sidebar's edge; elsewhere the grip would shift the
 * result.
 */
async function dragEdgeTo(x: number): Promise<void> {
  await userEvent.dragAndDrop(edge, page.elementLocator(document.body), {
    sourcePosition: { x: 6, y: 200 },
    targetPosition: { x, y: 200 }
  })
}

beforeEach(async () => {
  await page.viewport(1200, 600)
  localStorage.clear()
  document.cookie = "test-sidebar=; max-age=0"
  document.cookie = "test-sidebar-width=; max-age=0"
})

it("follows a drag of its edge, and is as wide again after a restart", async () => {
  const unmount = await mount(<Window />)
  await dragEdgeTo(350)
  expect(sidebarWidth()).toBe(350)
  unmount()
  await mount(<Window />)
  expect(sidebarWidth()).toBe(350)
})

// The drag to 60 ends below the collapse width and must not replace the stored 320, which the
// toggle brings back after the restart. The last drag starts from a closed sidebar, so it covers
// opening by the edge too.
it("closes near its outer edge, and opens as wide as it was", async () => {
  const unmount = await mount(<Window />)
  await dragEdgeTo(320)
  await dragEdgeTo(60)
  expect(sidebarWidth()).toBe(0)
  unmount()
  await mount(<Window />)
  expect(sidebarWidth()).toBe(0)
  await userEvent.click(toggle)
  expect(sidebarWidth()).toBe(320)
  await userEvent.click(toggle)
  await dragEdgeTo(300)
  expect(sidebarWidth()).toBe(300)
})

// A press without movement commits no width, so the default of 272 stays and neither store gets an
// entry.
it("changes nothing when its edge is only pressed", async () => {
  await mount(<Window />)
  await userEvent.click(edge)
  expect(sidebarWidth()).toBe(272)
  // Pages of other tests keep things here, too.
  expect(`${document.cookie} ${Object.keys(localStorage).join(" ")}`).not.toContain("test-sidebar")
})

// An arrow moves the edge by 8 pixels, with Shift by 32, from 272. The last case would reach 272 -
// 96 = 176 and stops at the minimum of 240 instead of closing.
it.each([
  { keys: "{ArrowRight}", width: 280 },
  { keys: "{Shift>}{ArrowRight}{/Shift}", width: 304 },
  { keys: "{ArrowLeft}{ArrowLeft}", width: 256 },
  { keys: "{Shift>}{ArrowLeft}{ArrowLeft}{ArrowLeft}{/Shift}", width: 240 }
])("is $width pixels wide after $keys", async ({ keys, width }) => {
  await mount(<Window />)
  edge.element().focus()
  await userEvent.keyboard(keys)
  expect(sidebarWidth()).toBe(width)
})

// The page keeps its offset of 0 because the sidebar lies over it. The click on the row puts the
// focus inside the sidebar first, so Escape has to move it to the field.
it("opens over the page in a narrow window, until Escape leads back to its field", async () => {
  await page.viewport(800, 600)
  await mount(<Window />)
  const row = page.getByRole("button", { name: "New chat" })
  await expect.element(row).not.toBeInTheDocument()
  await userEvent.click(toggle)
  await expect.element(row).toBeInViewport()
  expect(sidebarWidth()).toBe(0)
  await userEvent.click(row)
  await userEvent.keyboard("{Escape}")
  await expect.element(row).not.toBeInTheDocument()
  await expect.element(page.getByRole("textbox", { name: "Message" })).toHaveFocus()
})

it("shows of a folded group the active row and those that ask for it", async () => {
  const rows = ["Plans", "Prices", "Sensors"]
  await mount(
    <SivoSidebar.MenuFold isFolded>
      <SivoSidebar.Menu>
        {rows.map((name, index) => (
          <SivoSidebar.MenuItem
            key={name}
            data-fold-row-id={name}
            data-shown-when-folded={index === 2}
          >
            <SivoSidebar.MenuButton isActive={index === 1}>{name}</SivoSidebar.MenuButton>
          </SivoSidebar.MenuItem>
        ))}
      </SivoSidebar.Menu>
    </SivoSidebar.MenuFold>
  )
  // A query by role leaves out hidden elements, so "Plans", neither active nor marked, is missing.
  const shown = page.getByRole("button").elements()
  expect(shown.map((row) => row.textContent)).toEqual(["Prices", "Sensors"])
})
