/*
 * Builds example documents, listings and single answers, all in the folder of the bot that
 * ExampleBotPage shows.
 */
import type { BotDocument } from "#shared/records/bots/BotProject.ts"
import type { BotDocumentBody } from "#shared/records/bots/documentBodies.ts"
import type { DocumentListAnswer } from "#shared/service/bots/documents.ts"
import { exampleBotId } from "./ExampleBotPage.tsx"

const folder = `bots/${exampleBotId}`
const dayMs = 24 * 60 * 60 * 1000

/**
 * The name "notes.md" becomes the path "bots/market-watcher/notes.md". The change is spread last
 * and so wins over any default, the path included.
 */
export const aDocument = (
  name: string,
  change: Partial<BotDocument> = {},
  now = Date.now()
): BotDocument => ({
  path: `${folder}/${name}`,
  preview: "Cod is dearer than last year, herring costs the same.",
  updatedAt: now - 2 * dayMs,
  version: "1",
  forYou: null,
  ...change
})

/**
 * Splits by forYou, so each document stands in exactly one of the two lists. Folder names, unlike
 * document paths, are given without the bot's folder.
 */
export const aListing = (
  documents: readonly BotDocument[],
  folders: readonly string[] = []
): DocumentListAnswer => ({
  scope: { kind: "kivet", folder: `${folder}/` },
  forYou: documents.filter(({ forYou }) => forYou !== null),
  others: documents.filter(({ forYou }) => forYou === null),
  folders: folders.map((name) => `${folder}/${name}`)
})

/** The service's answer for one document. */
export const aReading =
  (body: BotDocumentBody, version = "1") =>
  () => ({
    kind: "document",
    body,
    version,
    updatedAt: Date.now() - dayMs
  })
