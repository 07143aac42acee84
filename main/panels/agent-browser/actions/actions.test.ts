import { afterAll, afterEach, expect, it, vi } from "vitest"
import { soon } from "../../../../desktop-shell/fixtures/soon.ts"
import { openTestPage } from "../fixtures/openTestPage.ts"
import type { BrowserAction } from "../service/pageOperations.ts"
import { parsePressKey } from "./parsePressKey.ts"

const { close, find, inputs, page, session, show, signal, view } = openTestPage()
afterAll(close)
afterEach(() => vi.useRealTimers())

const act = (action: BrowserAction) => session.act(action, signal)
const click = async (words: string) => act({ kind: "click", ref: await find(words) })
const fill = async (words: string, text: string, clear = true) =>
  act({ kind: "fill", ref: await find(words), text, clear })
const press = (key: string) => act({ kind: "press", key })
/** What the page's own scripts have written down. */
const heard = () => page.evaluate("globalThis.heard")

const listen = `<script>
  globalThis.heard = []
  for (const type of ["click", "input", "change", "submit"]) addEventListener(type, (event) => {
    if (type === "submit") event.preventDefault()
    heard.push(type + " " + (event.target.id || event.target.localName))
  }, true)
</script>`

it.each([
  { what: "far below", html: `<p style="height: 5000px"></p><button id="goal">Goal</button>` },
  {
    what: "that goes over two lines",
    html: `<p style="width: 12ch">Some words <a id="goal" href="#">and the Goal here</a></p>`
  },
  {
    what: "with a button of its own in the middle",
    html: `<div id="goal" style="cursor: pointer; padding: 40px; text-align: center">Goal<br><button>Delete</button></div>`
  },
  {
    what: "that is drawn by its label",
    html: `<label style="position: relative"><input id="goal" type="checkbox" style="position: absolute; opacity: 0"
      ><span style="position: absolute; inset: 0; width: 80px; height: 20px"></span>Goal</label>`
  },
  {
    what: "in a shadow tree",
    html: `<div id="goal"><template shadowrootmode="open"><button>Goal</button></template></div>`
  }
])("clicks an element $what", async ({ html }) => {
  await show(listen + html)
  await click("Goal")
  await soon(heard).toContain("click goal")
})

it.each([
  { what: "disabled", html: `<button disabled>Goal</button>`, reason: "The element is disabled" },
  {
    what: "covered",
    html: `<button>Goal</button><section aria-label="Cookies" style="position: fixed; inset: 0"></section>`,
    reason: `The element is covered by region "Cookies"`
  },
  {
    what: "without a size",
    html: `<button style="all: unset; display: block; font-size: 0">Goal</button>`,
    reason: "The element cannot be seen"
  }
])("tells why an element that is $what takes no click", async ({ html, reason }) => {
  await show(listen + html)
  await expect(click("Goal")).rejects.toMatchObject({
    code: "element_not_actionable",
    message: reason
  })
  expect(await heard()).toEqual([])
})

it.each([
  { field: `<input id="goal" value="old">`, text: "Żółw 🐢", value: "Żółw 🐢" },
  { field: `<input id="goal" value="old">`, text: "er", clear: false, value: "older" },
  { field: `<input id="goal" value="old">`, text: "", value: "" },
  { field: `<textarea id="goal">old</textarea>`, text: "two\nlines", value: "two\nlines" },
  { field: `<input id="goal" type="number" value="4">`, text: "12.5", value: "12.5" },
  { field: `<input id="goal" type="date">`, text: "2026-12-31", value: "2026-12-31" },
  { field: `<input id="goal" type="color">`, text: "#1A2B3C", value: "#1a2b3c" },
  {
    field: `<select id="goal"><option>Austria<option value="no">Norway</select>`,
    text: "norway",
    value: "no"
  }
])("fills $field with $text", async ({ field, text, clear, value }) => {
  await show(`${listen}<label for="goal">Goal</label>${field}`)
  await fill(`"Goal"`, text, clear)
  expect(await page.evaluate("goal.value")).toBe(value)
  expect(await heard()).toContain("input goal")
})

it("writes into a text that is edited in place", async () => {
  await show(`<div id="goal" contenteditable aria-label="Goal"><p>old</p></div>`)
  await fill(`"Goal"`, "new")
  expect(await page.evaluate("goal.textContent.trim()")).toBe("new")
})

it.each([
  { field: `<input readonly value="old">`, reason: "The field cannot be changed" },
  { field: `<input type="checkbox">`, reason: "The element takes no text" },
  { field: `<input type="date">`, reason: "The field takes a value such as 2026-12-31" },
  {
    field: `<select><option>Austria<option disabled>Norway</select>`,
    reason: `The list has no such entry. It has "Austria"`
  },
  {
    field: `<input onfocus="this.blur()">`,
    reason: "The page does not let the field have the focus"
  }
])("tells why $field cannot be filled", async ({ field, reason }) => {
  await show(`<label>Goal ${field}</label>`)
  await expect(fill(`"Goal"`, "Norway")).rejects.toMatchObject({ message: reason })
})

it("fills fields that were asked for at once, each with its own text", async () => {
  await show(`<label>First <input id="first"></label><label>Second <input id="second"></label>`)
  await Promise.all([fill(`"First"`, "one"), fill(`"Second"`, "two")])
  expect(await page.evaluate("[first.value, second.value]")).toEqual(["one", "two"])
})

it("presses keys, and marks them as the agent's", async () => {
  await show(`${listen}<form id="form"><input id="field" aria-label="Field"></form>`)
  await click(`"Field"`)
  await act({ kind: "fill", text: "tea", clear: true })
  inputs.length = 0
  await press("Enter")
  await soon(heard).toContain("submit form")
  expect(inputs).toEqual(["key", "unmarked"])
  await press("Control+a")
  await press("x")
  await soon(() => page.evaluate("field.value")).toBe("x")
  await expect(press("Any")).rejects.toMatchObject({
    code: "invalid_params",
    message: "Unsupported key: Any"
  })
})

it.each([
  { key: "a", pressed: { key: "a", code: "KeyA", text: "a", windowsVirtualKeyCode: 65 } },
  {
    key: "shift+a",
    pressed: { key: "A", code: "KeyA", text: "A", windowsVirtualKeyCode: 65, modifiers: 8 }
  },
  {
    key: "Cmd+Shift+Esc",
    pressed: { key: "Escape", code: "Escape", windowsVirtualKeyCode: 27, modifiers: 12 }
  },
  { key: "Control++", pressed: { key: "+", code: "", modifiers: 2 } },
  { key: " ", pressed: { key: " ", code: "Space", text: " ", windowsVirtualKeyCode: 32 } },
  { key: "F5", pressed: { key: "F5", code: "F5", windowsVirtualKeyCode: 116 } },
  { key: "🐢", pressed: { key: "🐢", code: "", text: "🐢" } },
  { key: "Hyper+a", pressed: null },
  { key: "", pressed: null },
  { key: "\n", pressed: null }
])("reads the key $key", ({ key, pressed }) => {
  expect(parsePressKey(key)).toEqual(pressed && { modifiers: 0, ...pressed })
})

it("scrolls the page, or the part of it that scrolls", async () => {
  const tall = `<div style="height: 5000px">text</div>`
  await show(tall)
  const { maxY } = await session.scroll({ direction: "down", pages: 2 }, signal)
  expect(await page.evaluate("scrollY === innerHeight * 2")).toBe(true)
  expect(maxY).toBeGreaterThan(4000)
  await show(`<div id="part" style="height: 90vh; overflow: auto">${tall}</div>`)
  const { y } = await session.scroll({ direction: "down" }, signal)
  expect([y > 0, await page.evaluate("part.scrollTop")]).toEqual([true, y])
})

it("has done its click when the page goes elsewhere by it", async () => {
  await show(`<button onclick="location.search = '?next'">Goal</button>`)
  // As a view does.
  page.once("will-navigate", () => session.interrupt("browser_unavailable"))
  await click("Goal")
  await soon(() => page.getURL()).toContain("?next")
})

it("stops all it does when the user takes over, and begins anew when asked", async () => {
  await show(`${listen}<button>Goal</button>`)
  const reference = await find("Goal")
  const clicks = [1, 2, 3].map(() => act({ kind: "click", ref: reference }))
  session.interrupt("user_takeover")
  for (const result of await Promise.allSettled(clicks)) {
    expect(result).toMatchObject({ reason: { code: "user_takeover" } })
  }
  await act({ kind: "click", ref: reference })
  await soon(heard).toEqual(["click button"])
  view.isVisible = false
  await expect(act({ kind: "click", ref: reference })).rejects.toMatchObject({
    message: "Browser view is not visible"
  })
  view.isVisible = true
})

it("gives up on a page that hangs, and says so when it has crashed", async () => {
  await show(`<p>text</p>`)
  vi.useFakeTimers({ toFake: ["setTimeout"] })
  page.evaluate("for (;;);").catch(() => {})
  const read = session.read(signal)
  vi.advanceTimersByTime(60_000)
  await expect(read).rejects.toMatchObject({ code: "operation_timeout" })
  vi.useRealTimers()
  const crashed = session.read(signal)
  await Promise.all([
    expect(crashed).rejects.toMatchObject({ code: "browser_unavailable" }),
    page.kill()
  ])
  await show(`<p>Back</p><textarea>again</textarea>`)
  expect(await session.read(signal)).toEqual({ text: "Back", truncated: false })
})
