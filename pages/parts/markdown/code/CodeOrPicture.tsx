import { useState, type ReactNode } from "react"
import { IconCode, IconImage, SivoButton } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { CodeWithActions, type CodePreviewProps } from "./CodeWithActions.tsx"

export interface CodeOrPictureProps extends CodePreviewProps {
  /** Nothing while there is none to show. */
  readonly picture: ReactNode
  /** Why there is none. */
  readonly problem?: string | undefined
}

/** The picture that a piece of code describes, and the code when asked. */
export function CodeOrPicture({ picture, problem, ...props }: CodeOrPictureProps) {
  const t = useTranslations("Markdown.code")
  const [isCodeShown, setIsCodeShown] = useState(false)
  if (!picture) {
    return (
      <>
        <CodeWithActions {...props} />
        {problem && <p className="markdown-code-problem">{problem}</p>}
      </>
    )
  }
  const toggle = (
    <SivoButton
      variant="ghost"
      size="xs"
      mode="icon-only"
      icon={isCodeShown ? IconImage : IconCode}
      aria-label={isCodeShown ? t("show_drawing") : t("show_code")}
      onClick={() => setIsCodeShown(!isCodeShown)}
    />
  )
  return (
    <CodeWithActions {...props} actions={toggle}>
      {isCodeShown ? undefined : picture}
    </CodeWithActions>
  )
}
