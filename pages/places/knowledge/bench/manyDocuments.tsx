/*
 * Mounts the knowledge pages with generated content and puts two functions on `window` for a
 * script to call. `openKnowledge` shows the hub with as many documents as asked for, and
 * `showDifference` compares two texts. Both first unmount what stood before and then go through
 * `show`, which supplies the providers and remembers how to unmount the new page.
 */
import type { ReactNode } from "react"
import { createRoot } from "react-dom/client"
import type { KnowledgeReaderEntry } from "#shared/service/knowledgeBase.ts"
import { SivoProvider } from "../../../base/design-system/index.ts"
import { EnglishTexts } from "../../../base/i18n/index.ts"
import { aClientEnv } from "../../../service/account/examples/aClientEnv.ts"
import { answerService } from "../../../service/account/examples/answerService.ts"
import { aSession } from "../../../service/account/examples/aSession.ts"
import { ExampleAccount } from "../../../service/account/examples/ExampleAccount.tsx"
import { ExampleNavigation } from "../../../service/navigation/examples/ExampleNavigation.tsx"
import { PageHeaderPlace, PageHeaderProvider } from "../../../service/routes/index.ts"
import { KnowledgeHub } from "../hub/KnowledgeHub.tsx"
import { DifferenceView } from "../versions/DifferenceView.tsx"
import "../../../base/design-system/styles.css"

/**
 * The depth decides the type: an empty path is the root, one part a page, more a file.
 * `["topic-3", "letter-13.md"]` becomes the file `/knowledge/topic-3/letter-13.md`. The date
 * depends only on the length of the label, so it is the same in every run.
 */
const anEntry = (path: readonly string[], label: string): KnowledgeReaderEntry => ({
  type: path.length === 0 ? "root" : path.length === 1 ? "page" : "file",
  label,
  path: [...path],
  absolutePath: ["/knowledge", ...path].join("/"),
  description: null,
  managedBy: null,
  readOnly: false,
  updatedAt: new Date(1_700_000_000_000 + label.length)
})

/**
 * Keeps the entries by count, so opening the same number again does not build them anew. A list
 * for 2,000 documents has 2,011 entries: the root, ten topics and the documents.
 */
const known = new Map<number, readonly KnowledgeReaderEntry[]>()

/** In ten topics, however many they are. */
const makeEntries = (count: number): readonly KnowledgeReaderEntry[] => [
  anEntry([], "Knowledge"),
  ...Array.from({ length: 10 }, (_, topic) => anEntry([`topic-${topic}`], `Topic ${topic}`)),
  ...Array.from({ length: count }, (_, index) =>
    anEntry([`topic-${index % 10}`, `letter-${index}.md`], `Letter ${index * 7} to the harbour`)
  )
]

/**
 * Does nothing at first, so the first opening can call it like any other.
 */
let close = () => {}

/**
 * Makes a new root in the same element each time, so the caller must have called `close` before.
 */
function show(page: ReactNode): void {
  const root = createRoot(document.getElementById("root")!)
  const themeStore = { subscribe: () => () => {}, get: () => "light" as const, set: () => {} }
  root.render(
    <EnglishTexts>
      <SivoProvider themeStore={themeStore}>
        <ExampleNavigation pathname="/knowledge">
          <ExampleAccount>
            <PageHeaderProvider>
              <PageHeaderPlace />
              {page}
            </PageHeaderProvider>
          </ExampleAccount>
        </ExampleNavigation>
      </SivoProvider>
    </EnglishTexts>
  )
  close = () => root.unmount()
}

/** The first page of somebody with so many documents. */
function openKnowledge(count: number): void {
  close()
  const entries = known.get(count) ?? makeEntries(count)
  known.set(count, entries)
  // Set before the page renders, since its first reads already need these answers.
  answerService({
    "user.session": () => aSession(),
    "client.env": () => aClientEnv(),
    "settings.get": () => ({
      knowledgeBaseEnabled: { value: false },
      workTabEnabled: { value: false },
      registrySkillsEnabled: { value: false }
    }),
    "knowledgeBase.listReaderEntries": () => ({ entries })
  })
  show(<KnowledgeHub />)
}

function showDifference(oldContent: string, newContent: string): void {
  close()
  show(
    <DifferenceView
      oldContent={oldContent}
      newContent={newContent}
      path="/knowledge/a.md"
      title="Changed"
      actions={null}
    />
  )
}

Object.assign(window, { openKnowledge, showDifference })
