import { z } from "zod"

/** Characters that can't be seen, or that make a name read as another one. */
export const REFUSED_IN_NAMES = /[\p{Cc}\p{Cf}\p{Zl}\p{Zp}]/u

/** Begins the heads of the sections that a bot reads: a name that does would pass for one. */
export const HEADER_MARK = "#"

/** For `check` of a schema: says all that is wrong with a name. */
export function refuseNameProblem(name: string, issues: z.core.$ZodRawIssue[]): void {
  const refuse = (message: string): void =>
    void issues.push({ code: "custom", input: name, message })
  if (REFUSED_IN_NAMES.test(name)) {
    refuse("a name can't hold a control, format (bidi, zero-width) or line-separator character")
  }
  if (name.startsWith(HEADER_MARK)) refuse(`a name can't start with ${HEADER_MARK}`)
}

/** In characters as Unicode counts them: an emoji is one where JavaScript sees two. */
export function characterLength(text: string): number {
  let length = 0
  for (const _ of text) length += 1
  return length
}

/** Whether a text fits, counted only when it isn't plain at once. */
export const isWithin = (text: string, limit: number): boolean =>
  text.length <= limit || characterLength(text) <= limit

export const maxCharacters = (limit: number, tooLong: (count: number) => string) =>
  z.string().check(({ value, issues }) => {
    if (!isWithin(value, limit)) {
      issues.push({ code: "custom", input: value, message: tooLong(characterLength(value)) })
    }
  })
