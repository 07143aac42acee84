/*
 * Drives the emoji page in a browser against a service that is answered by the test. Those answers
 * keep no state: the list is always drawn from the same three emojis, so a row that vanishes after
 * a deletion or an unpinning shows the page's own edit of its cached lists. Each test begins with
 * open, which mounts the page and gives back the requests that were made.
 */
import { TRPCClientError } from "@trpc/client"
import { beforeEach, expect, it } from "vitest"
import { page, userEvent } from "vitest/browser"
import type { CustomEmojiChange, CustomEmojiItem } from "#shared/service/customEmoji.ts"
import { mount } from "../../base/design-system/gallery/mount.tsx"
import { answerService } from "../../service/account/examples/answerService.ts"
import { aSession } from "../../service/account/examples/aSession.ts"
import { ExampleAccount } from "../../service/account/examples/ExampleAccount.tsx"
import { CustomEmojisPage } from "./CustomEmojisPage.tsx"

const anEmoji = (emoji: Partial<CustomEmojiItem>): CustomEmojiItem => ({
  shortcode: "wave",
  aliasOf: null,
  isPinned: false,
  description: null,
  tags: [],
  createdBy: { email: "nora@tidewater.example" },
  createdAt: new Date("2026-03-02"),
  ...emoji
})

/**
 * The emoji done is another name of on-it, so the two must go together. The six tags of on-it are
 * more than a cell shows.
 */
const emojis = [
  anEmoji({ shortcode: "done", aliasOf: "on-it" }),
  anEmoji({ shortcode: "on-it", isPinned: true, tags: ["a", "b", "c", "d", "e", "f"] }),
  anEmoji({ shortcode: "wave", isPinned: true })
]

/**
 * Mounts the page for someone who may or may not administer the workspace; the one flag answers
 * every permission that is asked for.
 */
const open = async (isAdmin = true) => {
  const asked = answerService({
    "user.session": () => aSession(),
    "permission.check": () => isAdmin,
    "customEmoji.list": ({ filter }: { filter: string }) => ({
      items: emojis.filter(({ isPinned }) => isPinned || filter === "all")
    }),
    "customEmoji.update": (change: CustomEmojiChange) => ({
      ...emojis.find(({ shortcode }) => shortcode === change.shortcode),
      ...change
    }),
    "customEmoji.delete": () => {},
    "customEmoji.create": () => {
      // Every creation is refused as a conflict, which the dialog has to turn into its message
      // about a name that is taken.
      const shape = { message: "", code: -32009, data: { code: "CONFLICT", httpStatus: 409 } }
      throw TRPCClientError.from({ error: shape } as never)
    }
  })
  await mount(
    <ExampleAccount>
      <CustomEmojisPage />
    </ExampleAccount>
  )
  return asked
}

beforeEach(() => page.viewport(1100, 800))

/**
 * Rows without an id drop out, because flatMap flattens the empty array to nothing.
 */
const shown = () =>
  page
    .getByRole("row")
    .elements()
    .flatMap((row) => row.getAttribute("data-row-id") ?? [])
const select = (name: string) => page.getByRole("checkbox", { name: `Select :${name}:` })

it("deletes an emoji with its other names, and keeps the selection of the rest", async () => {
  await open()
  await expect.poll(shown).toEqual(["done", "on-it", "wave"])
  const [row] = page.getByRole("row", { name: /^Select :on-it:/ }).elements()
  // The text of the tags runs together, so abcd without a following e proves that the first four
  // are shown and the fifth is not.
  expect(row?.textContent).toContain("abcd")
  expect(row?.textContent).not.toContain("abcde")
  await select("on-it").click()
  await select("wave").click()
  await page.getByRole("button", { name: "Delete :on-it:" }).click()
  // The selection bar has a button of exactly this name as well; that of the dialog comes last.
  await page.getByRole("button", { name: "Delete", exact: true }).last().click()
  await expect.poll(shown).toEqual(["wave"])
  // Two were selected, and on-it left the selection when it was deleted, so only wave still
  // counts.
  await expect.element(page.getByText("1 selected")).toBeVisible()
  await expect.element(select("wave")).toBeChecked()
})

it("deletes an emoji once that is selected under two names", async () => {
  const asked = await open()
  // The order matters: on-it is selected and so deleted first, which takes done along before its
  // own turn comes.
  await select("on-it").click()
  await select("done").click()
  await page.getByRole("button", { name: "Delete", exact: true }).click()
  await page.getByRole("button", { name: "Delete", exact: true }).last().click()
  await expect.poll(shown).toEqual(["wave"])
  await expect.element(page.getByText(/selected/)).not.toBeInTheDocument()
  // A second request would ask the service to delete a name that has already gone.
  expect(asked.filter((request) => request.startsWith("customEmoji.delete"))).toHaveLength(1)
})

it("takes an unpinned emoji off the pinned ones only", async () => {
  await open()
  const unpin = page.getByRole("button", { name: "Unpin" })
  // The last of the pinned rows is wave, so on-it keeps its pin throughout.
  await unpin.last().click()
  await expect.poll(() => unpin.elements().length).toBe(1)
  expect(shown()).toEqual(["done", "on-it", "wave"])
  await page.getByRole("tab", { name: "Pinned" }).click()
  // The service has not stored the change and still gives wave as pinned. That puts it back on
  // this tab, where the next click can show that unpinning removes the row.
  await expect.poll(shown).toEqual(["on-it", "wave"])
  await unpin.last().click()
  await expect.poll(shown).toEqual(["on-it"])
})

const choose = (file: File) => userEvent.upload(document.querySelector("input[type=file]")!, file)

it("names a new emoji after its file, but never over a name that was written", async () => {
  await open()
  await page.getByRole("button", { name: "Add an emoji" }).click()
  const dialog = page.getByRole("dialog")
  // An SVG file is refused with a hint about the accepted kinds, and gives the emoji no name.
  await choose(new File(["<svg/>"], "a.svg", { type: "image/svg+xml" }))
  await expect.element(dialog.getByText(/Choose a PNG/)).toBeVisible()
  await choose(new File(["1"], "Harbour Market.png", { type: "image/png" }))
  const name = dialog.getByRole("textbox", { name: "Name" })
  // The name comes from Harbour Market.png in lower case, with a hyphen for the space and without
  // the extension.
  await expect.element(name).toHaveValue("harbour-market")
  // A second file leaves the name as it is, even though that came from the first file and was not
  // typed.
  await choose(new File(["2"], "Other.png", { type: "image/png" }))
  await expect.element(name).toHaveValue("harbour-market")
  await dialog.getByRole("button", { name: "Add", exact: true }).click()
  await expect.element(dialog.getByText("There is an emoji of that name.")).toBeVisible()
})

it("lets those who administer nothing look and copy", async () => {
  await open(false)
  // Waits for the rows first, as the buttons would also be absent from a page that is still
  // loading.
  await expect.element(page.getByRole("button", { name: "Copy :wave:" })).toBeVisible()
  expect(page.getByRole("button", { name: /Add|Delete|Edit|Pin/ }).elements()).toEqual([])
})
