/*
 * Checks the document page in a browser: that its contents list leads to headings and marks the
 * current one, and that a comment on selected text reaches the draft of the next Work chat. Both
 * tests answer the service first and then mount the same document. Scrolling, selection and
 * storing take their time, so results are awaited or polled.
 */
import { expect, it } from "vitest"
import { page, userEvent } from "vitest/browser"
import { PRODUCT_TYPES } from "#shared/records/chat/index.ts"
import type { KnowledgeDocument } from "#shared/service/knowledgeBase.ts"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { answerService } from "../../../service/account/examples/answerService.ts"
import { aSession } from "../../../service/account/examples/aSession.ts"
import { ExampleAccount } from "../../../service/account/examples/ExampleAccount.tsx"
import { ExampleNavigation } from "../../../service/navigation/examples/ExampleNavigation.tsx"
import { composerDrafts, readDraft } from "../../../talk/composer/index.ts"
import { getNewChatDraftName } from "../../../talk/conversation/index.ts"
import { KnowledgeDocumentPage } from "./KnowledgeDocumentPage.tsx"

const chapters = ["Milk", "Cheese", "Butter"]

/**
 * Forty paragraphs follow each heading, which makes the text much taller than the window of 700
 * pixels, so that there is something to scroll.
 */
const dairy: KnowledgeDocument = {
  presentation: { title: "Dairy", description: null, breadcrumbs: [] },
  routePath: ["dairy"],
  target: { path: "/knowledge/dairy/index.md" },
  downloadUrl: "/dairy.md",
  managedBy: null,
  readOnly: false,
  updatedAt: new Date(0),
  content: chapters.map((name) => `## ${name}\n\n${"Words\n\n".repeat(40)}`).join(""),
  versionId: "1"
}

const link = (name: string) =>
  page.getByRole("navigation", { name: "Contents" }).getByRole("button", { name })
/**
 * Reads the computed style, so the test sees the weight that is drawn and not the name of a class.
 */
const weightOf = (name: string) => Number(getComputedStyle(link(name).element()).fontWeight)

it("leads through a long document by its headings, and marks the one that is read", async () => {
  await page.viewport(1200, 700)
  answerService({
    "user.session": () => aSession(),
    "chat.enabledFeatures": () => [],
    "knowledgeBase.listReaderEntries": () => ({ entries: [] })
  })
  await mount(
    <ExampleAccount>
      <ExampleNavigation>
        <div className="@container/page flex h-dvh flex-col">
          <KnowledgeDocumentPage document={dairy} isFolder={false} />
        </div>
      </ExampleNavigation>
    </ExampleAccount>
  )
  await expect.element(link("Milk")).toHaveAttribute("aria-current")
  await link("Cheese").click()
  await expect.element(page.getByRole("heading", { name: "Cheese" })).toBeInViewport()
  // Compares the two weights instead of expecting a certain one: 600 against 400 gives 200 and
  // passes, equal weights give 0 and do not. It polls because the mark may move only after the
  // scrolling.
  await expect.poll(() => weightOf("Cheese") - weightOf("Milk")).toBeGreaterThan(0)
  const article = page.getByTestId("knowledge-document").element().parentElement!.parentElement!
  // Equal widths mean that nothing sticks out sideways.
  expect(article.scrollWidth).toBe(article.clientWidth)
})

it("keeps a comment on a passage for the next work chat", async () => {
  answerService({
    "user.session": () => aSession(),
    "chat.enabledFeatures": () => [],
    "knowledgeBase.listReaderEntries": () => ({ entries: [] })
  })
  await mount(
    <ExampleAccount>
      <ExampleNavigation>
        <div className="flex h-dvh flex-col">
          <KnowledgeDocumentPage document={dairy} isFolder={false} />
        </div>
      </ExampleNavigation>
    </ExampleAccount>
  )
  const comment = page.getByRole("button", { name: "Comment" })
  const heading = page.getByRole("heading", { name: "Milk" })
  await expect.element(heading).toBeInTheDocument()
  const selectHeading = () => {
    getSelection()?.selectAllChildren(heading.element())
    // Selecting by script sends no pointer event, so the end of a drag is imitated.
    document.dispatchEvent(new PointerEvent("pointerup"))
  }
  // Selects again at each attempt, because a selection made before the page listens would go
  // unnoticed. The comma passes on the button, which is null until it appears.
  await expect.poll(() => (selectHeading(), comment.query())).not.toBeNull()
  await comment.click()
  await userEvent.keyboard("Say which{Enter}")
  const name = getNewChatDraftName({ productType: PRODUCT_TYPES.WORK })
  // Gives undefined while there is no draft, so the poll below goes on until the comment is
  // stored.
  const readComments = () => {
    const draft = composerDrafts(aSession()).read(name)
    return draft && readDraft(draft).reviewComments
  }
  await expect
    .poll(readComments)
    .toMatchObject([{ instruction: "Say which", anchor: { selectedText: "Milk" } }])
})
