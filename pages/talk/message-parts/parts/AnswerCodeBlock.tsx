import type { Code } from "#engines/markdown/index.ts"
import { createLateComponent } from "../../../base/design-system/index.ts"
import { DefaultPre, type MarkdownElementProps } from "../../../parts/markdown/index.ts"
import { InterfaceBoundary } from "../generated-interface/InterfaceBoundary.tsx"

/** The names under which answers write programs that draw an interface. */
const interfaceLanguages = new Set(["openui", "openui-lang"])

/** A block of code, or the interface that it describes. */
export function AnswerCodeBlock({ node, children, ...props }: MarkdownElementProps<"pre">) {
  const code = <DefaultPre>{children}</DefaultPre>
  if (node?.type !== "code") return code
  const { lang, value } = node as Code
  if (!interfaceLanguages.has(lang?.toLowerCase() ?? "")) return code
  return (
    <InterfaceBoundary source={value}>
      <AnswerProgram
        program={value}
        isStreaming={props["data-unfinished"] ?? false}
        fallback={code}
      />
    </InterfaceBoundary>
  )
}

const AnswerProgram = createLateComponent(
  async () => (await import("../generated-interface/AnswerProgram.tsx")).AnswerProgram
)
