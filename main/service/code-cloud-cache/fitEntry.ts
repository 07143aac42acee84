import { Predicate } from "effect"
import { transformer } from "#shared/service/transformer.ts"
import { getLogger } from "../../base/telemetry/index.ts"

const logger = getLogger("code-cloud-cache")

/** Of a question and its answer together. */
export const maxEntryBytes = 1024 * 1024

/** The answer's text as it is stored: of a long page of messages only the newest, which come first. */
export function fitEntry(input: unknown, data: unknown): string | null {
  const budget = maxEntryBytes - Buffer.byteLength(transformer.stringify(input))
  const fits = (text: string): boolean => Buffer.byteLength(text) <= budget
  const whole = transformer.stringify(data)
  if (fits(whole) || !hasMessages(data)) return whole

  const { messages } = data
  // The next page would begin after the messages that are left out.
  const cutTo = (count: number): string =>
    transformer.stringify({ ...data, messages: messages.slice(0, count), nextCursor: null })
  let kept = 0
  let tooMany = messages.length + 1
  while (tooMany - kept > 1) {
    const count = Math.floor((kept + tooMany) / 2)
    if (fits(cutTo(count))) kept = count
    else tooMany = count
  }
  if (kept === 0) return null
  logger.info("Code cloud cache kept the newest messages of a page", {
    kept,
    messages: messages.length
  })
  return cutTo(kept)
}

const hasMessages = (data: unknown): data is { readonly messages: readonly unknown[] } =>
  Predicate.hasProperty(data, "messages") && Array.isArray(data.messages)
