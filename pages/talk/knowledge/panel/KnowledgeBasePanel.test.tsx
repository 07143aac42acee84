/*
 * Checks in a browser that a document opens at its beginning, even when another was scrolled to
 * its end before. Panel keeps one KnowledgeBasePanel mounted and changes only its file, since a
 * fresh panel would start at the top anyway. The fake service answers with a document made from
 * the requested path.
 */
import { useState } from "react"
import { expect, it } from "vitest"
import { page } from "vitest/browser"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { answerService } from "../../../service/account/examples/answerService.ts"
import { aSession } from "../../../service/account/examples/aSession.ts"
import { ExampleAccount } from "../../../service/account/examples/ExampleAccount.tsx"
import { ChatInputProvider } from "../../composer/index.ts"
import { KnowledgeBasePanel } from "./KnowledgeBasePanel.tsx"

/**
 * Sixty paragraphs between two headings make the text much taller than the panel's 400 pixels, so
 * both headings cannot be in view together.
 */
const aDocument = (name: string) => ({
  type: "file",
  document: {
    presentation: { title: name, description: null, breadcrumbs: [] },
    routePath: [name],
    target: { path: `/knowledge/${name}` },
    downloadUrl: `/${name}`,
    managedBy: null,
    readOnly: true,
    updatedAt: new Date(0),
    content: `# First of ${name}\n\n${"Words\n\n".repeat(60)}# Last of ${name}`,
    versionId: "1"
  }
})

function Panel() {
  // Must match one of the two buttons' names, as the name also forms the path that is asked for.
  const [name, setName] = useState("milk.md")
  return (
    <div style={{ display: "flex", width: 900, height: 400 }}>
      {["milk.md", "butter.md"].map((other) => (
        <button key={other} onClick={() => setName(other)}>
          {other}
        </button>
      ))}
      <KnowledgeBasePanel
        file={{ name, path: `/knowledge/${name}` }}
        onOpen={() => {}}
        onClose={() => {}}
      />
    </div>
  )
}

/**
 * The switching buttons stand before the panel, so the first match is theirs even if the panel has
 * a button of that name.
 */
const open = (name: string) => page.getByRole("button", { name, exact: true }).first().click()
const heading = (name: string) => page.getByRole("heading", { name })

it("shows the beginning of each document, however far the one before was read", async () => {
  answerService({
    "user.session": () => aSession(),
    "knowledgeBase.listReaderEntries": () => ({ entries: [] }),
    "knowledgeBase.readerNode": ({ path }: { readonly path: readonly string[] }) =>
      aDocument(path.at(-1)!)
  })
  await mount(
    <ExampleAccount>
      <ChatInputProvider>
        <Panel />
      </ChatInputProvider>
    </ExampleAccount>
  )
  // In the viewport, not merely present: a heading that is scrolled away would still be in the
  // document.
  await expect.element(heading("First of milk.md")).toBeInViewport()
  await open("butter.md")
  await expect.element(heading("First of butter.md")).toBeInViewport()
  // Leaves the panel scrolled far down, the state that must not carry over to the next document.
  heading("Last of butter.md").element().scrollIntoView()
  // It is still known, and there at once.
  await open("milk.md")
  await expect.element(heading("First of milk.md")).toBeInViewport()
})
