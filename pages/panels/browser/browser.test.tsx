/*
 * Uses the browser tab as a person would, in a real page, with a fake rpc for the other side. A
 * test mounts the tab with open, sets answer before the key or click that asks, pushes news with
 * show or tell, and then looks at the field or at the calls gathered in asked. The last test needs
 * no tab and works on bare elements.
 */
import { expect, it } from "vitest"
import { page, userEvent } from "vitest/browser"
import { mount } from "../../base/design-system/gallery/mount.tsx"
import { BrowserExample } from "./examples/BrowserExample.tsx"
import { FakeBrowserRpc } from "./examples/FakeBrowserRpc.ts"
import { closestAcrossShadowRoots, getOpener } from "./focus/focusHelpers.ts"

const address = page.getByRole("textbox", { name: "Address or search" })
const button = (name: string) => page.getByRole("button", { name })

/**
 * The default is made anew for each call, so calls recorded by one test do not show up in another.
 */
async function open(rpc = new FakeBrowserRpc()) {
  await mount(<BrowserExample rpc={rpc} />)
  return rpc
}

it("goes where somebody types, and shows where that is", async () => {
  const rpc = await open()
  await userEvent.fill(address, "tern.example")
  await userEvent.keyboard("{Enter}")
  // The page has not moved yet, so the submitted draft still stands.
  await expect.element(address).toHaveValue("tern.example")
  // A new page address is what makes the submitted draft give way.
  rpc.show({ url: "https://tern.example/", isLoading: true })
  await expect.element(address).toHaveValue("https://tern.example/")
  await userEvent.fill(address, "another")
  await userEvent.keyboard("{Escape}")
  await expect.element(address).toHaveValue("https://tern.example/")
  // The whole list is compared, so this also proves that "another" was never sent. The fake leaves
  // SetLayout out of it.
  expect(rpc.asked).toEqual([
    { tag: "Navigate", payload: { instanceId: "1", input: "tern.example" } },
    { tag: "FocusPage", payload: { instanceId: "1" } }
  ])
})

it("keeps what was typed when it cannot be used, and says why", async () => {
  const rpc = await open()
  rpc.answer = { status: "invalid", message: "Enter a valid URL or search term" }
  await userEvent.fill(address, "http://")
  await userEvent.keyboard("{Enter}")
  await expect
    .element(page.getByRole("alert"))
    .toHaveTextContent("Enter a valid URL or search term")
  await expect.element(address).toHaveValue("http://")
})

it("searches only where somebody has chosen to, and gives the words back otherwise", async () => {
  const rpc = await open()
  rpc.answer = { status: "search", query: "two words" }
  await userEvent.fill(address, "two words")
  await userEvent.keyboard("{Enter}")
  await expect.element(page.getByRole("dialog")).toBeVisible()
  // Closing the dialog cancels the search, which makes its words a draft again. The focus must
  // return too, as the next keys are meant for the field.
  await userEvent.keyboard("{Escape}")
  await expect.element(address).toHaveValue("two words")
  await expect.element(address).toHaveFocus()

  // The answer is still "search", so the dialog opens a second time, now for a new tab. The answer
  // changes only afterwards, for the Search command.
  await userEvent.keyboard("{Alt>}{Enter}{/Alt}")
  rpc.answer = { status: "navigated" }
  await userEvent.click(page.getByRole("checkbox"))
  await userEvent.click(button("Bing"))
  // The target has to outlive the question: Alt+Enter set it, and the search carries it on. For
  // this tab the payload would have none.
  await expect
    .poll(() => rpc.asked.at(-1))
    .toEqual({
      tag: "Search",
      payload: {
        instanceId: "1",
        query: "two words",
        searchEngine: "bing",
        remember: true,
        target: "foreground-tab"
      }
    })
})

it("finds text in the page, forwards and back", async () => {
  const rpc = await open(new FakeBrowserRpc({ url: "https://tern.example/" }))
  rpc.tell("PanelRequests", "find")
  const field = page.getByRole("textbox", { name: "Find in page" })
  await expect.element(field).toHaveFocus()
  await userEvent.fill(field, "cod")
  await expect.poll(() => rpc.asked.at(-1)?.payload).toMatchObject({ text: "cod" })
  rpc.tell("Found", { activeMatchOrdinal: 2, matches: 7 })
  await expect.element(page.getByText("2/7")).toBeVisible()
  await userEvent.keyboard("{Shift>}{F3}{/Shift}")
  expect(rpc.asked.at(-1)?.payload).toMatchObject({ text: "cod", isBackwards: true })
  await userEvent.keyboard("{Escape}")
  await expect.element(field).not.toBeInTheDocument()
})

it("finds elements around a shadow tree, and who gets the focus back", () => {
  // The inner button has no parent element, so the search steps from the shadow root to its host.
  // For "article" it climbs on to the top of the document and gives null.
  const host = document.body.appendChild(document.createElement("section"))
  const inner = host.attachShadow({ mode: "open" }).appendChild(document.createElement("button"))
  expect(closestAcrossShadowRoots(inner, "section")).toBe(host)
  expect(closestAcrossShadowRoots(inner, "article")).toBeNull()
  const opener = host.appendChild(document.createElement("button"))
  let found: HTMLElement | null = null
  // The opener is read while the event is under way, because its path is empty afterwards.
  document.body.addEventListener("click", (event) => (found = getOpener(event)), { once: true })
  // A click from code does not move the focus. The body is found either as the active element or
  // as the one that listens.
  opener.click()
  expect(found).toBe(document.body)
  host.remove()
})
