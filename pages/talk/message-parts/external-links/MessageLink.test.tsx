/*
 * Clicks links in a real browser and checks which addresses reach an opener, and that the question
 * comes before those that aren't trusted. The openers only note each address in `opened`, so one
 * comparison covers both number and order. Trust lives in `localStorage`, which the tests share,
 * so each clears it first and last.
 */
import { expect, it } from "vitest"
import { page, userEvent } from "vitest/browser"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import {
  createBotUriCommands,
  LinkOpenerProvider,
  persistTrustedBrowserOriginsInLocalStorage,
  ScopedWebLinkOpenerContext,
  type ScopedWebLinkOpener
} from "../../../parts/links/index.ts"
import { MessageLink } from "./MessageLink.tsx"

const ignore = () => {}
const button = (name: string) => page.getByRole("button", { name })

it("shows where a link leads before it opens, until the user trusts the website", async () => {
  localStorage.clear()
  const opened: string[] = []
  const open = async ({ href }: URL) => {
    opened.push(href)
    return "opened" as const
  }
  // Both ways of opening note into the same list, so web and mail addresses can be compared in one
  // order.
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

  // The middle button fires `auxclick` rather than `click`, so it takes a handler of its own to
  // the same question.
  await userEvent.click(link, { button: "middle" })
  await expect.element(page.getByText("https://evil.test/?what=you+said")).toBeVisible()
  await userEvent.click(button("Cancel"))
  expect(opened).toEqual([])

  await userEvent.click(link)
  await userEvent.click(page.getByRole("checkbox"))
  await userEvent.click(button("Open link"))
  await expect.element(page.getByRole("alertdialog")).not.toBeInTheDocument()
  // The website is trusted by now, so this click must open it without a dialog.
  await userEvent.click(link, { modifiers: ["Control"] })
  await userEvent.click(page.getByRole("link", { name: "write" }))
  const address = "https://evil.test/?what=you+said"
  // One address comes from the dialog, one from the click after it, and the mail address opens
  // without a question. Opening is asynchronous, hence the polling.
  await expect.poll(() => opened).toEqual([address, address, "mailto:a@b.test"])
  localStorage.clear()
})

it("opens a website beside the chat where there is a browser for that, after the same question", async () => {
  localStorage.clear()
  // Trusted beforehand, so that only the other link raises the question.
  persistTrustedBrowserOriginsInLocalStorage(["https://known.test"])
  const opened: string[] = []
  const openBeside: ScopedWebLinkOpener = async ({ href }) => {
    opened.push(href)
    return { _tag: "Opened", command: { moduleId: "browser", commandId: "open" } }
  }
  await mount(
    <ScopedWebLinkOpenerContext value={openBeside}>
      <MessageLink href="https://known.test/">known</MessageLink>
      <MessageLink href="https://unknown.test/">unknown</MessageLink>
    </ScopedWebLinkOpenerContext>
  )
  await userEvent.click(page.getByRole("link", { name: "unknown" }), { modifiers: ["Control"] })
  await userEvent.click(button("Cancel"))
  // The plain name `known` would match `unknown` too, since a string may match a part of the name.
  await userEvent.click(page.getByRole("link", { name: /^known/ }), { modifiers: ["Control"] })
  await expect.poll(() => opened).toEqual(["https://known.test/"])
  localStorage.clear()
})
