/*
 * Fixes the order of the answer modes and gives each its icon; the record type demands one for
 * every mode.
 */
import {
  IconBolt,
  type IconComponent,
  IconFileSearch,
  IconLightbulb
} from "../../../base/design-system/index.ts"
import type { AnswerMode } from "../input-data/ChatInputData.ts"

export const answerModes: readonly AnswerMode[] = ["fast", "think", "research"]

export const answerModeIcons: Readonly<Record<AnswerMode, IconComponent>> = {
  fast: IconBolt,
  think: IconLightbulb,
  research: IconFileSearch
}
