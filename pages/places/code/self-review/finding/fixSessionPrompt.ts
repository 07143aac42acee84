/*
 * Turns a finding into the text of a prompt. The blocks are collected as lines in one array and
 * joined at the end. An optional block brings the blank line before it along, so leaving it out
 * leaves no gap. Quotes and session titles go through onOneLine, which keeps each of them within
 * its list item.
 */
import type {
  FindingEvidence,
  FindingLayer,
  SporleFinding
} from "#shared/desktop/self-review/findings.ts"

/**
 * The Record type makes a new layer a type error until it has a goal here.
 */
const LAYER_GOALS: Readonly<Record<FindingLayer, string>> = {
  codebase: "Make this code easier to work in",
  tooling: "Let the tools do their part",
  context: "Give agents what they need to know",
  interaction: "Make it easier to ask for the right thing"
}

/** What an agent is asked that takes on a finding. */
export function fixSessionPrompt({
  layer,
  title,
  summary,
  details,
  evidence,
  sessionCount,
  fix
}: SporleFinding): string {
  const seen = `Sporle found this in ${sessionCount} of my recent sessions`
  return [
    `${LAYER_GOALS[layer]}: ${title ?? "something slows my work"}.`,
    "",
    summary === null ? `${seen}.` : `${seen}: ${summary}`,
    ...(details ? ["", details] : []),
    ...(evidence.length > 0 ? ["", "What it saw:", ...evidence.map(quoteLine)] : []),
    "",
    `Goal: ${fix.summary ?? "Find a way so that this no longer happens."}`,
    ...(fix.steps.length > 0
      ? ["", "A starting point, which you may improve on:", ...fix.steps.map((step) => `- ${step}`)]
      : []),
    ...(fix.doneWhen ? ["", `Done when: ${fix.doneWhen}`] : []),
    "",
    "Check the claim against the code first and tell me if it does not hold. Prefer a deterministic fix, such as a lint rule, a test or a script, over an instruction."
  ].join("\n")
}

/** A quote of several lines would end the list that it stands in. */
const quoteLine = ({ quote, session }: FindingEvidence): string =>
  `- "${onOneLine(quote)}"${session?.title ? ` (session "${onOneLine(session.title)}")` : ""}`

/**
 * Takes the spaces around a break with it: "a \n\n b" becomes "a b".
 */
const onOneLine = (text: string): string => text.replace(/\s*[\n\r]\s*/g, " ")
