/*
 * Checks how a composer gets its first content, from the options of a new chat, from stored state
 * or from a knowledge document. The functions run directly, without an editor or storage, so each
 * case is plain input and expected output. Chips are compared by their labels where the order of
 * runs matters, and by their fields where the topic is looked up.
 */
import { expect, it } from "vitest"
import type { EditorContent } from "../content/EditorContent.ts"
import type { ReviewComment } from "../input-data/ReviewComment.ts"
import { getWorkModeDefaultFeatures } from "../model-controls/answerModeFeatures.ts"
import {
  buildWorkLandingKnowledgeReaderMessage,
  type KnowledgeReaderNode
} from "./buildWorkLandingKnowledgeReaderMessage.ts"
import {
  getNewChatComposerDefaults,
  type NewChatComposerOptions
} from "./getNewChatComposerDefaults.ts"
import {
  appendStoredWorkLandingReviewComment,
  getRestoredWorkComposerDefaults,
  getRestoredWorkComposerDefaultValues,
  MAX_COMMENTS
} from "./workLandingComposerState.ts"

const plugin = { id: "p", name: "harbour" }
const skill = { skillId: "s", slug: "minutes", description: "" }

/**
 * Chips get square brackets, so that a chip cannot pass for text with the same words. Undefined
 * content stays undefined.
 */
const show = (content: EditorContent | undefined) =>
  content?.map((run) => (run.type === "text" ? run.content : `[${run.content.selectedLabel}]`))

// A case without `runs` and `text` expects no default value at all, as with no options given. A
// plugin alone shows a chip but has empty text, whereas a skill also writes its slug into the
// text.
it.each<{ when: string; given: Partial<NewChatComposerOptions>; runs?: string[]; text?: string }>([
  { when: "nothing", given: {} },
  { when: "a query before all else", given: { query: "Q", draft: "D" }, runs: ["Q"], text: "Q" },
  { when: "an empty query", given: { query: "", draft: "D" }, runs: ["D"], text: "D" },
  {
    when: "a draft before a prefill",
    given: { prefillPrompt: "P", draft: "D" },
    runs: ["D"],
    text: "D"
  },
  { when: "a skill alone", given: { skill, plugin }, runs: ["[minutes]"], text: "/minutes" },
  {
    when: "a skill with a draft",
    given: { skill, draft: "of today" },
    runs: ["[minutes]", " of today"],
    text: "/minutes of today"
  },
  {
    when: "a plugin that the draft names",
    given: { plugin, draft: "Ask `harbour` for it" },
    runs: ["Ask ", "[harbour]", " for it"],
    text: "Ask `harbour` for it"
  },
  { when: "a plugin alone", given: { plugin }, runs: ["[harbour]"], text: "" }
])("a new chat begins with $when", ({ given, runs, text }) => {
  // `given` is spread last, so its draft replaces the null.
  const { inputDefaultValue } = getNewChatComposerDefaults({ draft: null, ...given })
  expect(show(inputDefaultValue?.richInput)).toEqual(runs)
  expect(inputDefaultValue?.text).toBe(text)
})

it("knows a prompt of the browser only where neither a query nor a draft is there", () => {
  const given = { draft: null, prefillPrompt: "P" }
  expect(getNewChatComposerDefaults(given).prefilledByBrowser).toBe(true)
  expect(getNewChatComposerDefaults({ ...given, query: "Q" })).toMatchObject({
    prefilledByBrowser: false,
    urlQueryToSubmit: "Q"
  })
})

const comment: ReviewComment = {
  id: "1",
  type: "text",
  instruction: "Shorter",
  source: { type: "url", url: "https://a.example" },
  anchor: { type: "text", selectedText: "long", textBefore: "", textAfter: "" }
}

it("adds a comment to what is stored, as long as there is room and nothing is damaged", () => {
  // Nothing stored counts as an empty state, so the first comment can begin one.
  const sent = appendStoredWorkLandingReviewComment(undefined, comment, "submit")
  expect(sent).toEqual({ reviewComments: [comment], submitOnRestore: true })
  // The flag from the earlier "submit" is taken off before the new intent is looked at, so "add"
  // leaves none.
  expect(appendStoredWorkLandingReviewComment(sent, comment, "add")).toEqual({
    reviewComments: [comment, comment]
  })
  // With 100 comments stored, one more makes 101, which the schema refuses when the new state is
  // parsed.
  const full = { reviewComments: Array.from({ length: MAX_COMMENTS }, () => comment) }
  expect(appendStoredWorkLandingReviewComment(full, comment, "add")).toBeNull()
  // A mode of 7 already fails the first parse, so the damaged state is not written over.
  expect(appendStoredWorkLandingReviewComment({ mode: 7 }, comment, "add")).toBeNull()
})

it("brings back a work composer, of which only the mode stays while its chat is made", () => {
  const state = { mode: "think", project: null, libraries: [], submitOnRestore: true } as const
  const place = { isCreatingChat: false, isWorkLanding: true, modeDefault: "fast" } as const
  // `as const` makes the list readonly, which the state's type does not accept, hence the fresh
  // array. The stored "think" is spread after the default "fast" and wins.
  const restored = getRestoredWorkComposerDefaults({ ...place, state: { ...state, libraries: [] } })
  // The null project is dropped as falsy, but an empty list is truthy and stays. `submitOnRestore`
  // is not among the restored fields.
  expect(getRestoredWorkComposerDefaultValues(restored)).toEqual({ mode: "think", libraries: [] })
  // This state has no mode, so the default remains, and the libraries are left out while the chat
  // is made.
  expect(
    getRestoredWorkComposerDefaults({ ...place, isCreatingChat: true, state: { libraries: [] } })
  ).toEqual({ mode: "fast" })
  expect(getRestoredWorkComposerDefaults({ ...place, isWorkLanding: false })).toBeUndefined()
})

it("lets work answer fast only where the user may have that", () => {
  // "websearch" stands here twice and is expected once.
  const features = ["websearch", "agentic-fast", "reasoning-high", "websearch"]
  expect(getWorkModeDefaultFeatures(features)).toEqual([
    "websearch",
    "agentic-fast",
    "agentic-harness"
  ])
  expect(getWorkModeDefaultFeatures(features, { mode: "think" })).toEqual([
    "websearch",
    "agentic-harness"
  ])
})

/**
 * The target's path alone decides between entry point and inner document; title, breadcrumb and
 * route stay the same.
 */
const aNode = (path: string, description: string | null = null): KnowledgeReaderNode => ({
  type: "page",
  document: {
    presentation: {
      title: "Cheese",
      description,
      breadcrumbs: [{ label: "Dairy", path: ["dairy"] }]
    },
    routePath: ["dairy"],
    target: { path }
  }
})

// The first path is the topic's entry point and takes the page title; the second takes the
// breadcrumb's label. With a null description, both fall back to the slug "dairy".
it.each([
  { path: "/knowledge/dairy/KNOWLEDGE.md", label: "Cheese", description: "dairy" },
  { path: "/knowledge/dairy/rooms/cold.md", label: "Dairy", description: "dairy" }
])("mentions the topic of $path", ({ path, label, description }) => {
  expect(buildWorkLandingKnowledgeReaderMessage(aNode(path))).toMatchObject([
    {
      content: {
        selectedValue: "/knowledge/dairy/KNOWLEDGE.md",
        selectedLabel: label,
        selectedDescription: description,
        subType: "knowledge_topic"
      }
    }
  ])
})

it("has no topic for a document outside the knowledge base", () => {
  expect(() => buildWorkLandingKnowledgeReaderMessage(aNode("/etc/dairy.md"))).toThrow(
    "Knowledge document is outside a topic: /etc/dairy.md"
  )
})
