/*
 * Draws somebody's picture, with initials on a colour derived from the name as the fallback. The
 * name labels the whole avatar, so picture and initials stay silent for screen readers. Children
 * are taken out and not drawn.
 */
import {
  getBackgroundColorFromString,
  getInitials,
  SivoAvatar,
  SivoAvatarFallback,
  SivoAvatarImage
} from "../../../base/design-system/index.ts"
import { canShowPicture } from "../../markdown/index.ts"
import type { OwnProps } from "./OwnProps.ts"

interface LLMAvatarProps extends OwnProps {
  readonly name: string
  readonly src?: string | undefined
}

export function LLMAvatar({ name, src, children: _children, ...ownProps }: LLMAvatarProps) {
  return (
    <SivoAvatar role="img" aria-label={name} title={name} {...ownProps}>
      {canShowPicture(src) && <SivoAvatarImage src={src} alt="" />}
      <SivoAvatarFallback aria-hidden className={getBackgroundColorFromString(name)}>
        {getInitials(name)}
      </SivoAvatarFallback>
    </SivoAvatar>
  )
}
