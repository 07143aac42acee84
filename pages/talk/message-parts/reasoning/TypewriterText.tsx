import {
  SivoTypewriterText,
  SivoTypographySpan,
  type SivoTypewriterTextProps
} from "../../../base/design-system/index.ts"

/** A thought that is being written, beside what is said of it. */
export function TypewriterText(props: SivoTypewriterTextProps) {
  return (
    <SivoTypographySpan
      variant="hint"
      // A hint's own colour would be too faint at 70 %.
      className="min-w-0 flex-1 overflow-clip text-default opacity-70"
    >
      <SivoTypewriterText {...props} />
    </SivoTypographySpan>
  )
}
