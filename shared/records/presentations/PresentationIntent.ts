import { z } from "zod"
import { lineIntents, shapeIntents } from "./intents/shapeIntents.ts"
import { deckIntents, slideIntents } from "./intents/slideIntents.ts"
import { formatIntents, tableIntents, textIntents } from "./intents/textIntents.ts"

/** One change of a presentation, and one step of its history. */
export const presentationIntentSchema = z.discriminatedUnion("kind", [
  ...slideIntents,
  ...deckIntents,
  ...shapeIntents,
  ...lineIntents,
  ...textIntents,
  ...tableIntents,
  ...formatIntents
])
export type PresentationIntent = z.infer<typeof presentationIntentSchema>
export type PresentationIntentKind = PresentationIntent["kind"]

/** The intent of one kind. */
export type IntentOf<Kind extends PresentationIntentKind> = Extract<
  PresentationIntent,
  { readonly kind: Kind }
>
