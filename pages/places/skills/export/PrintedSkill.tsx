import { parseMarkdown } from "#engines/markdown/index.ts"
import { SivoMarkdownAstView, type MarkdownElementProps } from "../../../parts/markdown/index.ts"
import type { SkillFormValues } from "../files/SkillFormValues.ts"

/** A skill's instructions on paper, below its name. */
export const PrintedSkill = ({
  title,
  description,
  body
}: Pick<SkillFormValues, "title" | "description" | "body">) => (
  <article>
    <h1 className="text-title-lg">{title}</h1>
    {description && <p className="mt-1 text-read-sm text-muted">{description}</p>}
    <SivoMarkdownAstView root={parseMarkdown(body)} components={components} className="mt-6" />
  </article>
)

const components = {
  // Nobody can press a button on paper.
  code: ({ node: _node, ...props }: MarkdownElementProps<"code">) => <code {...props} />,
  // A picture would tell its server who prints.
  img: ({ alt }: MarkdownElementProps<"img">) => <>{alt}</>
}
