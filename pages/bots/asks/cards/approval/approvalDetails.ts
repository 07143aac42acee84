import type { Argument } from "../../../../talk/asking/index.ts"
import { approvalComputerOf, type Approval } from "../../words/browserSteps.ts"
import { argumentFieldsOf } from "../../words/toolArguments.ts"
import { asAction, toolWordsPastApp } from "../../words/toolWords.ts"
import type { AskTexts } from "../../words/useAskTexts.ts"

export interface ApprovalDetails {
  /** The host on which a browser would do it. */
  readonly site?: string
  readonly entries: readonly Argument[]
  /** What has no plain words, as the tool would get it. */
  readonly raw: string | null
  /** False where the bot doesn't say all that would be allowed. */
  readonly isWhole: boolean
}

/** Exactly what somebody would allow. */
export function approvalDetailsOf(approval: Approval, t: AskTexts): ApprovalDetails {
  const { source, server, tool, machine, folder, prompt } = approval
  const computer = entryOf(t("fields.computer"), machine)
  if (source === "code_local") {
    const entries = [
      ...computer,
      ...entryOf(t("fields.folder"), folder),
      ...entryOf(t("fields.task"), prompt)
    ]
    return { entries, raw: null, isWhole: entries.length === 3 }
  }
  const step = approvalComputerOf(approval)
  if (step) {
    const fields = step.fields.map(({ label, value }) => ({ name: label, text: value }))
    return { site: step.site, entries: withOwnNames(fields), raw: null, isWhole: true }
  }
  const action = tool ? asAction(toolWordsPastApp(server ?? "", tool).join("_")) : null
  const known = [
    ...computer,
    ...entryOf(t("fields.action"), source === "code_session" ? null : action)
  ]
  const input = approval.arguments || null
  const fields = input === null ? [] : argumentFieldsOf(input, null, t)
  const entries = (fields ?? []).map(({ label, value }) => ({ name: label, text: value }))
  return {
    entries: withOwnNames([...known, ...entries]),
    raw: fields ? null : input,
    isWhole: true
  }
}

const entryOf = (name: string, text: string | null | undefined): readonly Argument[] =>
  text ? [{ name, text }] : []

/** A page may have two fields of one name. */
function withOwnNames(entries: readonly Argument[]): readonly Argument[] {
  const counts = new Map<string, number>()
  return entries.map(({ name, text }) => {
    const count = (counts.get(name) ?? 0) + 1
    counts.set(name, count)
    return { name: count === 1 ? name : `${name} (${count})`, text }
  })
}
