/*
 * Turns a call to one of the app's own tools into a translated title, by letting `readDesktopCall`
 * recognize it and choosing the text by its kind.
 */
import { z } from "zod"
import { readDesktopCall } from "../../../parts/desktop-calls/index.ts"
import type { HarnessStepOf } from "../HarnessStep.ts"
import { decodeEffectPayload } from "../tool-steps/decodeEffectPayload.ts"
import type { TranslatedString } from "../TranslatedString.ts"
import { joinLines } from "./joinLines.ts"

const anyInput = z.record(z.string(), z.unknown())

/** What an agent has done with a tool of this app. Other tools have no title here. */
export function formatDesktopToolTitle({
  state,
  toolName,
  arguments: given
}: HarnessStepOf<"tool_call">): TranslatedString | undefined {
  // Arguments that cannot be decoded count as empty, so the tool can still be looked up by its
  // name.
  const detail = { input: decodeEffectPayload(anyInput, given) ?? {} }
  const call = readDesktopCall({ toolName, display: { summary: toolName }, detail })
  if (!call) return undefined
  const { kind, site, words, exact } = call
  // `||` also passes over empty strings, so an empty text gives way to the site.
  const subject = joinLines(words.text || site || exact || "")
  return (t) => t(`Code.desktop_call.steps.${kind}`, { state, subject })
}
