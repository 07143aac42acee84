/*
 * Tests shared canvases at three levels: the state function with a table of cases, the route
 * loader with a context that records what is asked, and the whole page in a browser with an
 * answered service. They share one share id and one builder for canvases.
 */
import { expect, it } from "vitest"
import { page } from "vitest/browser"
import { aCanvas } from "#shared/records/canvas/fixtures/aCanvas.ts"
import { mount } from "../../base/design-system/gallery/mount.tsx"
import { answerService } from "../../service/account/examples/answerService.ts"
import { ExampleAccount } from "../../service/account/examples/ExampleAccount.tsx"
import { aRouteContext, outcomeOf } from "../../service/routes/examples/aRouteContext.ts"
import { getSharedCanvasFileState } from "./getSharedCanvasFileState.ts"
import { loadSharedCanvasPage } from "./loadSharedCanvasPage.ts"
import { SharedCanvaPage } from "./SharedCanvaPage.tsx"

/**
 * Has the form that the loader's pattern demands, so it gets through to the read.
 */
const shareId = "0a1b2c3d-0000-4000-8000-00000000000a"
/**
 * The given fields come after the defaults, so a case names only what it is about.
 * folderUnreadable comes last and is always false, so the cases don't reach the branches for an
 * unreadable folder.
 */
const aShared = (fields: Parameters<typeof aCanvas>[0] = {}) => ({
  ...aCanvas({ chatId: "", readonly: true, ...fields }),
  folderUnreadable: false
})
/**
 * megabytes(1) gives a size of 1048576 and megabytes(26) one of 27262976. The type matters as
 * well: it makes a stored sheet below the limit an "error" when its folder holds no workbook.
 */
const megabytes = (count: number) => ({ type: "zidova", size: count * 1024 * 1024 })
/**
 * Passes as a presentation folder, which makes the state "ready" without any deck query.
 */
const deck = {
  kind: "presentation",
  entryPoint: "presentation.pptx",
  files: { "presentation.pptx": { content: "UEsD", encoding: "base64" } }
}

// The three decks without folder or files differ only in deckQuery: left out, without an error and
// with one. That covers each way through the last line of the presentation branch.
it.each([
  { when: "a text", canvas: {}, state: "ready" },
  {
    when: "a deck that came along",
    canvas: { type: "presentation", folder: deck },
    state: "ready"
  },
  { when: "a deck nobody asked for", canvas: { type: "presentation" }, state: "error" },
  {
    when: "a deck on its way",
    canvas: { type: "presentation" },
    deckQuery: { isError: false },
    state: "loading"
  },
  {
    when: "a refused deck",
    canvas: { type: "presentation" },
    deckQuery: { isError: true },
    state: "error"
  },
  {
    when: "a huge deck",
    canvas: { type: "presentation", files: megabytes(101) },
    state: "too_large"
  },
  { when: "a small sheet", canvas: { type: "spreadsheet" }, state: "ready" },
  { when: "a stored sheet", canvas: { type: "spreadsheet", files: megabytes(1) }, state: "error" },
  {
    when: "a huge sheet",
    canvas: { type: "spreadsheet", files: megabytes(26) },
    state: "too_large"
  }
])("$when: $state", ({ canvas, deckQuery, state }) => {
  expect(getSharedCanvasFileState({ canvas: aShared(canvas), deckQuery })).toBe(state)
})

it("asks for nothing at an address that can be no share", async () => {
  const { context, asked } = aRouteContext({ "canva.getShared": () => aShared() })
  const open = (id: string) =>
    outcomeOf(() => loadSharedCanvasPage({ context, params: { shareId: id } }))
  expect(await open("../chats")).toBe("not found")
  // Has to be checked before the valid id is opened, since that one may ask the service.
  expect(asked).toEqual([])
  expect(await open(shareId)).toBe("page")
})

it("shows what a colleague has shared", async () => {
  // The page is mounted without its route, so the loader and its check of the id play no part
  // here.
  answerService({ "canva.getShared": () => aShared() })
  await mount(
    <ExampleAccount>
      <SharedCanvaPage shareId={shareId} />
    </ExampleAccount>
  )
  // These expectations retry until they hold or time out, which also waits for the read to finish.
  // The title has to show up as a heading of both levels.
  await expect
    .element(page.getByRole("heading", { level: 2 }))
    .toHaveTextContent("The year at the dairy")
  await expect
    .element(page.getByRole("heading", { level: 1 }))
    .toHaveTextContent("The year at the dairy")
})
