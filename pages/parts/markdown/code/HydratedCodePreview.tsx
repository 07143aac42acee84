import { lazy, Suspense } from "react"
import { CodeWithActions, type CodePreviewProps } from "./CodeWithActions.tsx"
import { SvgCodeBlock } from "./SvgCodeBlock.tsx"

/** The renderer of diagrams comes with the first one. */
const DiagramCodeBlock = lazy(() => import("./DiagramCodeBlock.tsx"))

/** Shows what a finished block of code describes: a diagram or a drawing. */
export default function HydratedCodePreview(props: CodePreviewProps) {
  if (props.language !== "mermaid") return <SvgCodeBlock {...props} />
  return (
    <Suspense fallback={<CodeWithActions {...props} />}>
      <DiagramCodeBlock {...props} />
    </Suspense>
  )
}
