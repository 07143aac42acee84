/*
 * Mounts the inbox with as many generated asks as a caller wants, and puts `openInbox` and
 * `closeInbox` on `window` for a script to call. Opening unmounts what stood before, answers for
 * the session, builds the asks and renders the page without local asks, so its size depends on the
 * count alone.
 */
import { createRoot } from "react-dom/client"
import type { InboxItem } from "#shared/records/bots/InboxItem.ts"
import { transformer } from "#shared/service/transformer.ts"
import { SivoProvider } from "../../../base/design-system/index.ts"
import { EnglishTexts } from "../../../base/i18n/index.ts"
import { aMail, aNotice, aQuestion } from "../../../bots/asks/examples/items.ts"
import { answerService } from "../../../service/account/examples/answerService.ts"
import { aSession } from "../../../service/account/examples/aSession.ts"
import { ExampleBotAsks } from "../examples/ExampleBotAsks.ts"
import { ExampleAsks, ExampleInbox } from "../examples/ExampleInbox.tsx"
import "../../../base/design-system/styles.css"

const HOUR_MS = 60 * 60_000

/** Every fourth one waits, or is news. The others were settled, some each day. */
function anAsk(place: number): InboxItem {
  const at = Date.now() - place * HOUR_MS
  const settled = { status: "answered", createdAt: at, settledAt: at } as const
  // Of places 0 to 7, 0 asks a question and 4 gives a notice, neither marked as settled. 1 and 5
  // are settled mails, 2 and 6 settled notices, 3 and 7 settled questions.
  switch (place % 4) {
    case 0:
      return place % 8 === 0
        ? aQuestion({ question: `Should I watch stall ${place}, too?`, choices: [], createdAt: at })
        : aNotice({ createdAt: at })
    case 1:
      return aMail({ ...settled, decision: "allow" })
    case 2:
      return aNotice(settled)
    default:
      return aQuestion({ ...settled, answer: { choice: "No", text: null } })
  }
}

let close = () => {}

/** Gives the list as it comes over the wire. */
function openInbox(count: number): void {
  close()
  answerService({ "user.session": () => aSession() })
  const asks = new ExampleBotAsks(Array.from({ length: count }, (_, place) => anAsk(place)))
  const readAll = asks.service["inbox.all"]!
  // Each read parses this text again, so it hands out new objects and pays for the decoding. The
  // text is made once per opening, so later answers do not show in it.
  const sent = JSON.stringify(transformer.serialize(readAll(undefined as never)))
  const bots = { ...asks.service, "inbox.all": () => transformer.deserialize(JSON.parse(sent)) }
  const root = createRoot(document.getElementById("root")!)
  const themeStore = { subscribe: () => () => {}, get: () => "light" as const, set: () => {} }
  root.render(
    <EnglishTexts>
      <SivoProvider themeStore={themeStore}>
        <ExampleInbox service={new ExampleAsks([]).service} bots={bots} />
      </SivoProvider>
    </EnglishTexts>
  )
  close = () => root.unmount()
}

// The arrow looks `close` up at each call. Passing `close` itself would keep the empty function it
// starts with.
Object.assign(window, { openInbox, closeInbox: () => close() })
