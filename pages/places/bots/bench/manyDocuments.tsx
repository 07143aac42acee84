/*
 * Puts a page with a chosen number of documents into the browser, for benchmarks to drive.
 * openDocuments tears down the previous page, answers the listing from memory, renders the
 * documents view and resolves once its first entry is in the DOM.
 */
import { createRoot } from "react-dom/client"
import { SivoProvider } from "../../../base/design-system/index.ts"
import { EnglishTexts } from "../../../base/i18n/index.ts"
import { SivoKeybindingProvider } from "../../../base/keybindings/index.ts"
import { queryClient } from "../../../service/query/index.ts"
import { BotDocumentsView } from "../documents/BotDocumentsView.tsx"
import { aDocument, aListing } from "../examples/documents.ts"
import { exampleBotId, ExampleBotPage } from "../examples/ExampleBotPage.tsx"
import "../../../base/design-system/styles.css"

const frame = (): Promise<number> => new Promise(requestAnimationFrame)
const themeStore = { subscribe: () => () => {}, get: () => "light" as const, set: () => {} }
/**
 * Does nothing until a first page is open, then unmounts the latest one.
 */
let close = () => {}

/** Fifty in each folder, and those that are looked at right here. */
async function openDocuments(count: number): Promise<void> {
  close()
  // The client is shared between runs. A listing left in its cache could be shown in place of the
  // new one.
  queryClient.clear()
  // Number 49 gives "report 49.md" at the top, number 50 gives "folder 1/report 50.md". So 5000
  // documents make 50 loose files and 99 folders.
  const listing = aListing(
    Array.from({ length: count }, (_, number) =>
      aDocument(`${number < 50 ? "" : `folder ${Math.floor(number / 50)}/`}report ${number}.md`)
    )
  )
  const answers = {
    "kivets.list": () => ({ kivets: [] }),
    "documents.list": () => listing
  }
  const root = createRoot(document.getElementById("root")!)
  root.render(
    <EnglishTexts>
      <SivoProvider themeStore={themeStore}>
        <SivoKeybindingProvider>
          <ExampleBotPage answers={answers}>
            <div className="flex h-dvh flex-col">
              <BotDocumentsView
                botId={exampleBotId}
                change={null}
                openPath={null}
                onBack={null}
                onOpenDocument={() => {}}
              />
            </div>
          </ExampleBotPage>
        </SivoKeybindingProvider>
      </SivoProvider>
    </EnglishTexts>
  )
  close = () => root.unmount()
  // Folders stand above what lies beside them.
  const first = count > 50 ? "folder 1" : "report 0"
  // Looks once per animation frame, so the time until the list shows belongs to the measured call.
  while (!document.body.textContent.includes(first)) await frame()
}

// A module's functions aren't global, and the benchmark calls this one by name.
Object.assign(globalThis, { openDocuments })
