/*
 * Plays the way from a comment in the composer to the document, with the real providers around it
 * and a canned list of documents. One comment is on a version that exists, the other on one that
 * doesn't.
 */
import { expect, it } from "vitest"
import { page } from "vitest/browser"
import { aCanvas } from "#shared/records/canvas/fixtures/aCanvas.ts"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { answerService } from "../../../service/account/examples/answerService.ts"
import { ChatInput, type ReviewComment } from "../../../talk/composer/index.ts"
import { ChatProvider, type ChatContextValue } from "../../../talk/conversation/index.ts"
import { CanvaProvider, useCanvaContext } from "../../../talk/open-canvas/index.ts"
import { CommentedDocuments } from "./CommentedDocuments.tsx"

const canvas = aCanvas({ version: 2 })

/**
 * The version serves as the id and is part of the instruction, so each comment has a button with a
 * name of its own.
 */
const aComment = (canvaVersion: number): ReviewComment => ({
  id: String(canvaVersion),
  type: "canvas",
  instruction: `On version ${canvaVersion}`,
  source: { type: "canvas", canvaId: canvas.id, canvaType: "text", canvaVersion },
  anchor: { type: "text", selectedText: "Milk came late", textBefore: "", textAfter: "" }
})

/**
 * Shows which version is open without the document's own panel. An output element has the role
 * "status", by which the test finds it.
 */
const OpenDocument = () => <output>{useCanvaContext().openCanva?.version ?? "none"}</output>

const button = (name: string) => page.getByRole("button", { name, exact: true })

it("leads from a comment in the composer to its version of the document", async () => {
  // The chat has versions 2 and 3, so the comment on version 7 finds no document.
  answerService({ "canva.all": () => ({ items: [canvas, aCanvas({ version: 3 })] }) })
  await mount(
    <ChatProvider value={{ chatId: "chat" } as ChatContextValue}>
      <CanvaProvider>
        <OpenDocument />
        <CommentedDocuments>
          <ChatInput
            defaultValues={{ reviewComments: [aComment(2), aComment(7)] }}
            onSubmit={() => true}
          />
        </CommentedDocuments>
      </CanvaProvider>
    </ChatProvider>
  )
  await button("On version 2").click()
  // The quoted passage is the button that leads to the document.
  await button("Milk came late").click()
  await expect.element(page.getByRole("status").first()).toHaveTextContent("2")
  // Going to the document also closes the dialog.
  await expect.element(page.getByRole("dialog")).not.toBeInTheDocument()
  // That one is gone.
  await button("On version 7").click()
  // The open dialog has to be seen first, or the missing button would prove nothing.
  await expect.element(page.getByRole("dialog")).toBeVisible()
  await expect.element(button("Milk came late")).not.toBeInTheDocument()
})
