/*
 * Draws a command after a "$", then its output and its error, leaving out what is absent or empty.
 */
import { SivoAnsiText } from "../../../base/design-system/index.ts"
import type { HarnessStepOf } from "../HarnessStep.ts"
import { DetailsCard, ProgramText } from "./DetailsCard.tsx"

/** The whole command, and what it has printed. */
export function CommandStepDetails({ step }: { readonly step: HarnessStepOf<"command_tool"> }) {
  const { command, output, error } = step
  // An error that merely repeats the output is dropped, or the same text would stand there twice.
  return (
    <DetailsCard className="flex flex-col gap-2">
      {command && <ProgramText>$ {command}</ProgramText>}
      {output && <SivoAnsiText text={output} className="text-muted" />}
      {error && error !== output && <SivoAnsiText text={error} className="text-danger" />}
    </DetailsCard>
  )
}
