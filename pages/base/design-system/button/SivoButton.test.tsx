/*
 * Checks in a real browser how a button behaves towards forms, links, the keyboard and its
 * tooltip, and how it lays out its contents. Each test mounts its own small page and then acts
 * through clicks and keys, since focus, form submission and widths come from the browser itself.
 * Queries go by role and name, so the tests also hold the button to what assistive technology
 * sees.
 */
import { expect, it, vi } from "vitest"
import { page, userEvent } from "vitest/browser"
import { mount } from "../gallery/mount.tsx"
import { IconCopy } from "../icons/actions.tsx"
import { SivoButton } from "./SivoButton.tsx"
import { SivoButtonLeadIcon } from "./SivoButtonIcons.tsx"
import { SivoButtonTooltip } from "./SivoButtonTooltip.tsx"

it("takes no press while busy, and keeps the focus", async () => {
  const onSubmit = vi.fn((event: React.FormEvent) => event.preventDefault())
  const onClick = vi.fn()
  await mount(
    <form onSubmit={onSubmit}>
      <SivoButton type="submit" isLoading onClick={onClick}>
        Save
      </SivoButton>
    </form>
  )
  // A busy button is marked aria-disabled, so the click is forced rather than left to wait for an
  // enabled element.
  await userEvent.click(page.getByRole("button"), { force: true })
  // Enter goes to whatever has the focus. On a submit button it would count as a press, so this
  // covers the second way to send the form.
  await userEvent.keyboard("{Enter}")
  expect([onClick, onSubmit].map((spy) => spy.mock.calls.length)).toEqual([0, 0])
  // The native disabled attribute would fail here, as a disabled button cannot be focused.
  expect(page.getByRole("button").element()).toBe(document.activeElement)
})

it("sends the form that it stands in only when it is meant to", async () => {
  const onSubmit = vi.fn((event: React.FormEvent) => event.preventDefault())
  await mount(
    <form onSubmit={onSubmit}>
      <SivoButton>Add a file</SivoButton>
      <SivoButton type="submit">Send</SivoButton>
    </form>
  )
  // No type is given, and a plain HTML button would submit at this point.
  await userEvent.click(page.getByRole("button", { name: "Add a file" }))
  expect(onSubmit).not.toHaveBeenCalled()
  await userEvent.click(page.getByRole("button", { name: "Send" }))
  expect(onSubmit).toHaveBeenCalledOnce()
})

it("is a link with an address, and leads nowhere while it is off", async () => {
  await mount(
    <>
      <SivoButton href="#guide">Guide</SivoButton>
      <SivoButton href="#guide" isDisabled>
        Later
      </SivoButton>
    </>
  )
  const links = page.getByRole("link").elements()
  // The second link has lost its address, yet is still found by its role, because the button sets
  // that role explicitly.
  expect(links.map((link) => link.getAttribute("href"))).toEqual(["#guide", null])
})

it("shows its tooltip on hover and for a key that moves focus, not for a click", async () => {
  await mount(
    <>
      <SivoButton>First</SivoButton>
      <SivoButton mode="icon-only" icon={IconCopy} aria-label="Copy">
        <SivoButtonTooltip delayDuration={0}>Copy as text</SivoButtonTooltip>
      </SivoButton>
    </>
  )
  const tooltip = page.getByRole("tooltip")
  const first = page.getByRole("button", { name: "First" })
  // Puts the focus on the first button, so that the next Tab lands on the one with the tooltip.
  await userEvent.click(first)
  await expect.element(tooltip).not.toBeInTheDocument()
  await userEvent.keyboard("{Tab}")
  await expect.element(tooltip).toHaveTextContent("Copy as text")
  await userEvent.keyboard("{Shift>}{Tab}{/Shift}")
  await expect.element(tooltip).not.toBeInTheDocument()
  // A script that gives the focus back opens nothing.
  await userEvent.click(first)
  page.getByRole("button", { name: "Copy" }).element().focus()
  await expect.element(tooltip).not.toBeInTheDocument()
  // The pointer opens the tooltip even though the button already holds the focus from the script.
  await userEvent.hover(page.getByRole("button", { name: "Copy" }))
  await expect.element(tooltip).toHaveTextContent("Copy as text")
})

it("tells the name of a mere icon, unless the browser does", async () => {
  await mount(
    <>
      <SivoButton mode="icon-only" icon={IconCopy} aria-label="Copy" />
      <SivoButton mode="icon-only" icon={IconCopy} aria-label="Save" title="Save" />
    </>
  )
  await userEvent.keyboard("{Tab}")
  await expect.element(page.getByRole("tooltip")).toHaveTextContent("Copy")
  // Moves on to the button with a title. The browser shows that by itself, and a second tooltip
  // would repeat it.
  await userEvent.keyboard("{Tab}")
  await expect.element(page.getByRole("tooltip")).not.toBeInTheDocument()
})

it("leaves Escape to what lies below its tooltip", async () => {
  await mount(<SivoButton mode="icon-only" icon={IconCopy} aria-label="Copy" />)
  await userEvent.keyboard("{Tab}")
  await expect.element(page.getByRole("tooltip")).toBeInTheDocument()
  // Hands back defaultPrevented as it stands when the key reaches the document. False means that a
  // dialog below, say, could still act on the Escape.
  const onKeyDown = vi.fn((event: KeyboardEvent) => event.defaultPrevented)
  document.addEventListener("keydown", onKeyDown, { once: true })
  await userEvent.keyboard("{Escape}")
  expect(onKeyDown).toHaveReturnedWith(false)
  expect(page.getByRole("tooltip").query()).toBe(null)
})

it("has no place for its icons outside", async () => {
  // The error is thrown while rendering, so it is the mount that rejects.
  await expect(mount(<SivoButtonLeadIcon icon={IconCopy} />)).rejects.toThrow(
    "SivoButtonLeadIcon must be used within a Button"
  )
})

it("stays within its place, with its texts in one piece", async () => {
  // One long word without a place to break, far wider than the 200 pixels around it.
  const name = "a".repeat(100)
  await mount(
    <div style={{ width: 200 }}>
      <SivoButton>
        Open {name} {2} <svg width={10} />
      </SivoButton>
    </div>
  )
  const button = page.getByRole("button").element()
  expect(button.getBoundingClientRect().width).toBe(200)
  // The text, the name, the number and the spaces between them end up in one element; the svg
  // remains a child of its own, with no text.
  expect(Array.from(button.children, ({ textContent }) => textContent)).toEqual([
    `Open ${name} 2 `,
    ""
  ])
})
