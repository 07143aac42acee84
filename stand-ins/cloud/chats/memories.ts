/*
 * Keeps a person's memories as one list in their own data, ordered when written and not when read.
 * New ones get an id, a time and a category found from their words, and then the whole list is
 * written again.
 */
import { randomUUID } from "node:crypto"
import type { CloudData } from "../base/CloudData.ts"

/** What is kept about a person. */
export interface StoredMemory {
  readonly id: string
  readonly content: string
  readonly category: string
  readonly createdAt: string
}

const firstMemories: readonly StoredMemory[] = [
  {
    id: "1",
    content: "Prefers short answers",
    category: "style",
    createdAt: "2026-11-20T10:00:00.000Z"
  },
  {
    id: "3",
    content: "Sells at the harbour market on Saturdays",
    category: "work",
    createdAt: "2026-10-03T10:05:00.000Z"
  },
  { id: "2", content: "Works in a dairy", category: "work", createdAt: "2026-10-03T10:00:00.000Z" }
]

/** The newest first. */
export const readMemories = (own: CloudData): readonly StoredMemory[] =>
  own.read("memories", firstMemories)

export const writeMemories = (own: CloudData, memories: readonly StoredMemory[]): void =>
  own.write("memories", memories)

/** Gives the new memories. */
export function remember(own: CloudData, contents: readonly string[], now: number): StoredMemory[] {
  const added = contents.map((content) => ({
    id: randomUUID(),
    content,
    category: findCategory(content),
    createdAt: new Date(now).toISOString()
  }))
  // In front, to keep the newest first. Because the list is read with its fallback, the first
  // write stores firstMemories along with what is new.
  writeMemories(own, [...added, ...readMemories(own)])
  return added
}

/**
 * Tried in order, so "Prefers to work alone" is style and not work. The open end of \bwork also
 * takes "works" and "working".
 */
const categories = [
  { category: "style", isAbout: /\banswers?\b|\bprefers?\b|\bin (short|detail)\b/i },
  { category: "work", isAbout: /\bwork|\bjob\b|\bsells?\b|\bcustomers?\b|\boffice\b/i }
]

const findCategory = (content: string): string =>
  categories.find(({ isAbout }) => isAbout.test(content))?.category ?? "life"
