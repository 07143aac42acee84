/*
 * Provides an example answer with an agency article, a document of the knowledge and a web page
 * that is listed twice.
 */
import {
  AFP_SOURCE_NAME,
  KNOWLEDGE_SOURCE_NAME,
  type ChatMessage,
  type MessageReference
} from "#shared/records/chat/index.ts"
import { anAnswer, aText } from "../../examples/aMessageView.tsx"

/**
 * Records 3 and 4 agree in `source` and `url`, which is what `aggregateReferences` compares.
 * Listed under the numbers 3 and 4, they become one entry with both numbers, and the description
 * of 3 stays because the earlier record is kept.
 */
const references: MessageReference[] = [
  {
    id: 1,
    title: "Milk price falls",
    source: AFP_SOURCE_NAME,
    url: "afp.milk",
    date: "2026-04-28"
  },
  {
    id: 2,
    title: "Who decides what",
    source: KNOWLEDGE_SOURCE_NAME,
    url: "knowledge://handbook/decisions.md",
    snippets: ["Prices that we pay: Nora and one of the farmers."]
  },
  {
    id: 3,
    title: "Dairy futures, week 18",
    source: "dairyexchange.example",
    url: "https://dairyexchange.example/futures?page=2&session=secret#june",
    description: "Contracts for June close at 46.4 cents."
  },
  {
    id: 4,
    title: "Dairy futures, week 18",
    source: "dairyexchange.example",
    url: "https://dairyexchange.example/futures?page=2&session=secret#june"
  }
]

/** Cites a source of each kind, and one of them under two numbers. */
export const aCitingAnswer: ChatMessage = anAnswer(
  [aText("The price fell."), { type: "reference", referenceIds: [1, 2, 3, 4] }],
  { references }
)
