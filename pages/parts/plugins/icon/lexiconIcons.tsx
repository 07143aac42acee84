import { SivoLexicon, type SivoLexiconProps } from "../../../base/design-system/index.ts"

type LexiconIconProps = Pick<SivoLexiconProps, "className">

/** The signs of what the app has words for, as quiet as the text around them. */
const createLexiconIcon = (glyph: SivoLexiconProps["glyph"], iconSize?: number) =>
  function LexiconIcon({ className }: LexiconIconProps) {
    return <SivoLexicon glyph={glyph} variant="grey" iconSize={iconSize} className={className} />
  }

export const WorkflowIcon = createLexiconIcon("workflows")
export const SkillsLexiconIcon = createLexiconIcon("skills")
export const KnowledgeLexiconIcon = createLexiconIcon("knowledge")
export const ConnectorsLexiconIcon = createLexiconIcon("connectors")
export const LibrariesLexiconIcon = createLexiconIcon("libraries", 4)
export const ProjectsLexiconIcon = createLexiconIcon("projects")
