/*
 * Shows the arguments of a tool call as one muted, truncated text that fades and slides in when it
 * appears. The formatting is left to formatToolCallArguments, so parameters can have any shape
 * here.
 */
import { SivoTextTruncator } from "../../../base/design-system/index.ts"
import { formatToolCallArguments } from "../../message-model/index.ts"

/** What a tool was asked for. */
export function ParametersDisplay({ parameters }: { readonly parameters: unknown }) {
  return (
    <div className="max-w-full overflow-clip transition-[opacity,translate] duration-300 starting:translate-y-1 starting:opacity-0">
      <SivoTextTruncator tag="span" className="text-ui-sm text-muted wrap-anywhere">
        {formatToolCallArguments(parameters)}
      </SivoTextTruncator>
    </div>
  )
}
