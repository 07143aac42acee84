/*
 * Shows the project inbox in the gallery, in the states a user may meet. Each example mounts the
 * same canned answers and differs in the entry that is open or in the procedures that are made to
 * fail.
 */
import type { GallerySection } from "../../../base/design-system/gallery/GallerySection.ts"
import type { BotAnswers } from "../../procedures/examples/ExampleBots.tsx"
import { aProject, aProjectAsk, aProjectNotice } from "../../projects/examples/exampleProjects.ts"
import { ExampleProjectInbox } from "./examples/ExampleProjectInbox.tsx"

/**
 * The change is spread last, so it can replace the kind too, as the closed question below does.
 */
const settled = (change: object) => ({
  kind: "answered" as const,
  at: new Date(Date.now() - 60_000).toISOString(),
  ...change
})
const asks = [
  aProjectAsk(),
  aProjectAsk({ askId: "words", question: "What shall it be called?", choices: [], detail: null }),
  aProjectAsk({
    askId: "jetty",
    question: "Which jetty?",
    settled: settled({ by: { id: "idris", name: "Idris Okafor" }, choice: "The school’s" })
  }),
  aProjectAsk({
    askId: "gone",
    question: "Is there a second boat?",
    settled: settled({ kind: "closed", reason: "There is one" })
  })
]
/**
 * Answering returns a promise that never settles, so an answer given in the gallery stays on its
 * way.
 */
const answers: BotAnswers = {
  "projects.list": () => ({ projects: [aProject()] }),
  "projectInbox.list": () => ({ asks }),
  "projectInbox.notices": () => ({
    notices: [
      aProjectNotice(),
      aProjectNotice({
        noticeId: "left",
        projectId: "left",
        projectName: "Spring menu",
        projectEmoji: "🌼",
        seen: true
      })
    ]
  }),
  "projectInbox.markNoticeSeen": () => undefined,
  "projectInbox.answer": () => new Promise(() => {})
}
const refuse = () => {
  throw new Error("The service is away")
}

/**
 * A procedure in the change replaces the shared one of the same name.
 */
const example = (openKey: string | null, change: BotAnswers = {}) => ({
  Example: () => <ExampleProjectInbox answers={{ ...answers, ...change }} openKey={openKey} />,
  frameHeight: 520
})

/**
 * With the questions alone refused, the source stays ready and names what is missing. With the
 * notices refused as well, it fails as a whole.
 */
export default {
  title: "What projects ask",
  examples: {
    Question: example("projects ask buoys"),
    "In own words": example("projects ask words"),
    "A colleague has answered": example("projects ask jetty"),
    "Nobody has answered": example("projects ask gone"),
    Added: example("projects notice regatta"),
    "Questions missing": example(null, { "projectInbox.list": refuse }),
    "Nothing can be read": example(null, {
      "projectInbox.list": refuse,
      "projectInbox.notices": refuse
    })
  }
} satisfies GallerySection
