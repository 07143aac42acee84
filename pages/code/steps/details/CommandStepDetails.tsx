import type { HarnessStepOf } from "../HarnessStep.ts"
import { DetailsCard, ProgramText } from "./DetailsCard.tsx"

/** The whole command, and what it has printed. */
export function CommandStepDetails({ step }: { readonly step: HarnessStepOf<"command_tool"> }) {
  const { command, output, error } = step
  return (
    <DetailsCard className="flex flex-col gap-2">
      {command && <ProgramText>$ {command}</ProgramText>}
      {output && <ProgramText className="text-muted">{removeTerminalCodes(output)}</ProgramText>}
      {error && error !== output && (
        <ProgramText className="text-danger">{removeTerminalCodes(error)}</ProgramText>
      )}
    </DetailsCard>
  )
}

/** Terminals take them for colours and for moves of the cursor. */
// oxlint-disable-next-line no-control-regex -- they begin with the escape character
const TERMINAL_CODE = /\u001B(?:\[[\d;?]*[ -/]*[@-~]|\][^\u0007\u001B]*(?:\u0007|\u001B\\))/g

const removeTerminalCodes = (text: string): string => text.replaceAll(TERMINAL_CODE, "")
