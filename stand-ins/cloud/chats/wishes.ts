import type { ChatSettings, PersonalizationInstructions } from "#shared/service/personalization.ts"
import type { CloudData } from "../base/CloudData.ts"

/** How somebody wants to be answered. */
export interface Wishes {
  readonly instructions: PersonalizationInstructions
  readonly chatSettings: ChatSettings
  /** Tools that nobody has to ask for any more. */
  readonly allowedTools?: readonly string[]
}

/** Until somebody says otherwise. */
export const usualWishes: Wishes = {
  instructions: { type: "global", preset: "default" },
  chatSettings: { flashAnswers: false, memories: true, knowledge: true, localisation: true }
}

export const readWishes = (own: CloudData): Wishes => own.read("wishes", usualWishes)

export const writeWishes = (own: CloudData, change: Partial<Wishes>): void =>
  own.write("wishes", { ...readWishes(own), ...change })
