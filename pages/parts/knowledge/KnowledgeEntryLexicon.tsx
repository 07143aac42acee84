import { SivoLexicon } from "../../base/design-system/index.ts"

/** The sign of what the assistant has written down. */
export const KnowledgeEntryLexicon = ({ iconSize }: { readonly iconSize: number }) => (
  <SivoLexicon glyph="knowledge" variant="grey" iconSize={iconSize} data-testid="knowledge-icon" />
)
