/*
 * Shows the row menu and the archive dialog in the gallery, fed by canned answers instead of a
 * service. The dialog helper builds one example for each state of the counts by overriding the
 * answer to "threads.state", while the rest comes from ready. The Rows example puts the menu
 * around real row content, with the key handler on the button inside it.
 */
import { useState } from "react"
import type { BotState } from "#shared/records/bots/BotState.ts"
import type { GallerySection } from "../../../base/design-system/gallery/GallerySection.ts"
import { SivoDialog, SivoSidebar } from "../../../base/design-system/index.ts"
import { aBotState, aThread } from "../../../bots/faces/examples/botState.ts"
import { aKivetList } from "../../../bots/faces/examples/exampleKivets.ts"
import { KivetRowContent, KivetRows } from "../../../bots/faces/index.ts"
import type { BotAnswers } from "../../../bots/procedures/examples/ExampleBots.tsx"
import { ExamplePerson } from "../../../bots/procedures/examples/ExamplePerson.tsx"
import { refusal } from "../../../bots/procedures/examples/refusal.ts"
import { ArchiveBotDialog } from "./ArchiveBotDialog.tsx"
import { ChonkRowMenu } from "./ChonkRowMenu.tsx"
import { openFromKeyboard } from "./openFromKeyboard.ts"

/**
 * An approval gets a source and choices, and every other kind gets an empty list of questions
 * instead.
 */
const anAsk = (inboxItemId: string, kind: string) => ({
  inboxItemId,
  kind,
  status: "open",
  createdAt: 0,
  ...(kind === "approval" ? { source: "connector", choices: [] } : { questions: [] })
})

/**
 * One bot with several kinds of work at once: a schedule, two working threads, a local code
 * session, a remote code thread, and an open question beside an open approval. The copy adds those
 * last two into one line with the count 2.
 */
const busy = {
  ...aBotState({
    threads: [
      aThread({ id: "1", status: "working" }),
      aThread({ id: "2", status: "working" }),
      aThread({ id: "3", placement: "local", kind: "code_local", localSessionId: "s" }),
      aThread({ id: "4", kind: "code_remote" })
    ],
    schedules: [
      {
        id: "r",
        threadId: "1",
        paused: false,
        title: "Prices",
        does: "Reads prices",
        rule: "0 8 * * *",
        timeZone: "Europe/Oslo",
        nextRunAt: null
      }
    ]
  }),
  inbox: [anAsk("a", "question"), anAsk("b", "approval")]
} satisfies BotState

const ignore = () => {}
/**
 * Archiving is answered with nothing, which counts as success, so the dialog goes on to
 * onArchived.
 */
const ready: BotAnswers = {
  "kivets.list": () => aKivetList(),
  "threads.state": () => ({ kind: "ready", state: busy }),
  "kivets.archive": ignore
}

/**
 * The given answers are spread after ready, so they win over its entries. Each Example holds its
 * own open state and starts open. Cancelling and archiving both just shut it.
 */
const dialog = (answers: BotAnswers = {}) => ({
  Example: function Example() {
    const [isOpen, setOpen] = useState(true)
    return (
      <ExamplePerson answers={{ ...ready, ...answers }}>
        <SivoDialog open={isOpen} onOpenChange={setOpen}>
          <ArchiveBotDialog
            chonk={{ botId: "market-watcher", name: "Market watcher" }}
            onClose={() => setOpen(false)}
            onArchived={() => setOpen(false)}
          />
        </SivoDialog>
      </ExamplePerson>
    )
  },
  frameHeight: 420
})

/**
 * A promise that never settles keeps the query pending. useArchiveCounts still stops reporting
 * isLoading after 6000 ms, with counts left at null.
 */
const never = () => new Promise<never>(() => {})

/**
 * The button must pass key events to openFromKeyboard, whose contextmenu event then bubbles up to
 * the menu's trigger.
 */
const Rows = () => (
  <ExamplePerson answers={ready}>
    <div className="w-sidebar rounded-card-md bg-desk p-2">
      <SivoSidebar.Menu>
        <KivetRows
          renderRow={(row) => (
            <SivoSidebar.MenuItem>
              <ChonkRowMenu chonk={row} onOpenPage={ignore} onArchive={ignore}>
                <button
                  type="button"
                  data-chonk-row
                  onKeyDown={openFromKeyboard}
                  className="w-full rounded-control px-2 py-1.5 hover:bg-state-hover"
                >
                  <KivetRowContent row={row} />
                </button>
              </ChonkRowMenu>
            </SivoSidebar.MenuItem>
          )}
        />
      </SivoSidebar.Menu>
    </div>
  </ExamplePerson>
)

export default {
  title: "A bot's row, and archiving it",
  examples: {
    Rows: { Example: Rows, frameHeight: 460 },
    Consequences: dialog(),
    Loading: dialog({ "threads.state": never }),
    "Not known": dialog({
      "threads.state": () => {
        // The query doesn't retry, so one refusal is enough to end the loading with no counts.
        throw refusal({ code: "SERVICE_UNAVAILABLE" })
      }
    }),
    "Nothing in hand": dialog({ "threads.state": () => ({ kind: "stopped" }) })
  }
} satisfies GallerySection
