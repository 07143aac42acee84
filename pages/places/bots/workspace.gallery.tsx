import type { ReactNode } from "react"
import type { BotStateView } from "#shared/records/bots/BotState.ts"
import type { BotDocumentBody } from "#shared/records/bots/documentBodies.ts"
import type {
  FramedExample,
  GallerySection
} from "../../base/design-system/gallery/GallerySection.ts"
import { aThread } from "../../bots/faces/examples/botState.ts"
import { aKivetList } from "../../bots/faces/examples/exampleKivets.ts"
import type { BotAnswers } from "../../bots/procedures/examples/ExampleBots.tsx"
import { refusal } from "../../bots/procedures/examples/refusal.ts"
import { BotScreens } from "./browser/BotScreens.tsx"
import { BotDocumentsView } from "./documents/BotDocumentsView.tsx"
import { aDocument, aListing, aReading } from "./examples/documents.ts"
import { exampleBotId, ExampleBotPage } from "./examples/ExampleBotPage.tsx"
import { BotAgentTab } from "./panels/BotAgentTab.tsx"
import { BotInstructionsTab } from "./panels/BotInstructionsTab.tsx"
import { BotRoutinesTab } from "./panels/BotRoutinesTab.tsx"
import { BotRoutineTab } from "./panels/BotRoutineTab.tsx"
import { TabSkeleton } from "./panels/TabSkeleton.tsx"
import { AgentProfile } from "./profile/AgentProfile.tsx"

const never = () => new Promise<never>(() => {})
const ignore = () => {}
const refuse = (data: Readonly<Record<string, unknown>>) => () => {
  throw refusal(data)
}

const text = `# Prices of the week

Cod is dearer than last year, herring costs the same. See [the table](prices.csv).

| Fish | Euros a kilo |
| --- | --- |
| Cod | 14.50 |
| Herring | 4.20 |

- Oysters were gone by noon.
- It rained on Saturday.
`

const documents = [
  aDocument("prices.md", {
    forYou: { from: "bot", by: null, note: "The one from Monday", sharedAt: Date.now() }
  }),
  aDocument("a very long name of a table that goes on and on and on until it is cut.csv"),
  aDocument("permit.pdf", { preview: null }),
  aDocument("before we met.md", { updatedAt: null })
]

const listed: BotAnswers = {
  "kivets.list": () => aKivetList(),
  "documents.list": () => aListing(documents, ["reports", "reports/last year", "empty"])
}

const tab = (
  children: ReactNode,
  answers: BotAnswers = {},
  state: Partial<BotStateView> = {}
): FramedExample => ({
  frameHeight: 460,
  Example: () => (
    <ExampleBotPage answers={{ ...listed, ...answers }} state={state}>
      <div className="flex h-115 flex-col">{children}</div>
    </ExampleBotPage>
  )
})

const view = (openPath: string | null) => (
  <BotDocumentsView
    botId={exampleBotId}
    change={null}
    openPath={openPath}
    onBack={ignore}
    onOpenDocument={ignore}
  />
)

const document = (name: string, body: BotDocumentBody): FramedExample =>
  tab(view(`bots/${exampleBotId}/${name}`), { "documents.read": aReading(body) })

const threads = [
  aThread({ id: "spring", title: "Prices of spring", status: "working", statusDetail: "Adds up" }),
  aThread({ id: "stalls", title: "A plan of the stalls", status: "failed" }),
  aThread({ id: "herring", title: "Where herring comes from", status: "archived" })
]

const routineState: Partial<BotStateView> = {
  schedules: [
    {
      id: "morning",
      threadId: "thread",
      paused: false,
      name: "Morning prices",
      title: "Morning prices",
      does: "Write the prices of the morning into prices.md.",
      rule: "30 7 * * *",
      timeZone: "Europe/Stockholm",
      nextRunAt: Date.now() + 60 * 60_000
    }
  ],
  triggers: [
    {
      id: "mail",
      threadId: "thread",
      paused: true,
      title: "A mail from the harbour",
      does: "Tell me what it says.",
      source: "gmail",
      eventType: "mail_received",
      lastFiredAt: null
    }
  ]
}

const screens = (
  browser: BotStateView["browser"],
  answers: BotAnswers = { "computer.watch": never }
): FramedExample => tab(<BotScreens isVisible />, answers, { browser })
const nobody = { kind: "nobody" } as const

export default {
  title: "What a bot has",
  examples: {
    Documents: tab(view(null)),
    "No documents": tab(view(null), { "documents.list": () => aListing([]) }),
    "Documents loading": tab(view(null), { "documents.list": never }),
    "Documents failed": tab(view(null), {
      "documents.list": refuse({ code: "SERVICE_UNAVAILABLE" })
    }),
    "A text": document("prices.md", { kind: "markdown", text, version: "1" }),
    "Only to be read": document("page.md", {
      kind: "markdown",
      text: `${text}\n![Stalls](stalls.png)\n`,
      version: "1"
    }),
    "A table": document("prices.csv", { kind: "csv", text: "Fish,Euros\nCod,14.50\nHerring,4.20" }),
    "Plain text": document("notes.txt", { kind: "text", text: "Ask Birgit about the tables." }),
    "Too large": document("film.mov", { kind: "too_large" }),
    "No preview": document("plan.stalls", {
      kind: "file",
      base64: "",
      mimeType: "application/octet-stream"
    }),
    Gone: tab(view(`bots/${exampleBotId}/gone.md`), {
      "documents.read": () => ({ kind: "missing" })
    }),
    "An overview": tab(
      <BotAgentTab isVisible={false} selectedThreadId="spring" onOpen={ignore} />,
      {},
      { threads }
    ),
    "A profile": tab(<AgentProfile />, {
      "plugins.catalogue": () => ({ plugins: [] })
    }),
    Routines: tab(<BotRoutinesTab onOpen={ignore} />, {}, routineState),
    "A routine": tab(
      <BotRoutineTab routineKey="schedule:morning" onOpen={ignore} />,
      {},
      routineState
    ),
    Instructions: tab(<BotInstructionsTab />, {
      "instructions.read": () => ({ text, version: "1", updatedAt: Date.now() })
    }),
    "No instructions": tab(<BotInstructionsTab />, {
      "instructions.read": () => ({ text: "", version: "1", updatedAt: null })
    }),
    "Browser starts": screens({ state: "starting", driver: nobody }),
    "Browser failed": screens(
      { state: "running", driver: nobody },
      { "computer.watch": refuse({ computerCode: "unavailable" }) }
    ),
    "An overview to come": tab(<TabSkeleton shape="agent" />),
    "A search to come": tab(<TabSkeleton shape="search" />)
  }
} satisfies GallerySection
