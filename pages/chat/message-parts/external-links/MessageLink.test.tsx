/*
 * Clicks through `MessageLink` in a browser, with an opener that only writes down the addresses it
 * is given. The test follows one user: first cancelling, then trusting the website, then opening
 * it again without being asked. Each stage builds on the one before, so the order of the clicks
 * matters.
 */
import { expect, it } from "vitest"
import { page, userEvent } from "vitest/browser"
import { mount } from "../../../design-system/gallery/mount.tsx"
import { createBotUriCommands, LinkOpenerProvider } from "../../../links/index.ts"
import { MessageLink } from "./MessageLink.tsx"

const ignore = () => {}
const button = (name: string) => page.getByRole("button", { name })

it("shows where a link leads before it opens, until the user trusts the website", async () => {
  // Cleared here and at the end, so that trust kept from one test cannot spare another the dialog.
  localStorage.clear()
  const opened: string[] = []
  // Serves both kinds of link, so a single list shows what was opened and in which order.
  const open = async ({ href }: URL) => {
    opened.push(href)
    return "opened" as const
  }
  const commands = createBotUriCommands({
    openWebLink: open,
    openLink: open,
    trackUriCommandDone: ignore
  })
  await mount(
    <LinkOpenerProvider value={commands}>
      <MessageLink href="https://evil.test/?what=you+said">our plan</MessageLink>
      <MessageLink href="mailto:a@b.test">write</MessageLink>
    </LinkOpenerProvider>
  )
  const link = page.getByRole("link", { name: "our plan" })

  // A middle click must not slip past the dialog, and cancelling must open nothing.
  await userEvent.click(link, { button: "middle" })
  await expect.element(page.getByText("https://evil.test/?what=you+said")).toBeVisible()
  await userEvent.click(button("Cancel"))
  expect(opened).toEqual([])

  await userEvent.click(link)
  await userEvent.click(page.getByRole("checkbox"))
  await userEvent.click(button("Open link"))
  await expect.element(page.getByRole("alertdialog")).not.toBeInTheDocument()
  // The website is trusted now, so even a click with Control held opens it without the dialog. The
  // mail link opens without one too.
  await userEvent.click(link, { modifiers: ["Control"] })
  await userEvent.click(page.getByRole("link", { name: "write" }))
  const address = "https://evil.test/?what=you+said"
  // Opening is asynchronous, so the list is polled until it holds all three.
  await expect.poll(() => opened).toEqual([address, address, "mailto:a@b.test"])
  localStorage.clear()
})
