import { SivoCodeSnippet } from "../../../base/design-system/index.ts"

/** The state of a session as the service has told it, as JSON text. */
export const CodeSessionDebugRawState = ({ code }: { readonly code: string }) => (
  <SivoCodeSnippet code={code} language="json" size="sm" hideHeader wrapLines />
)
