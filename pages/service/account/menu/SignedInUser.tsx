import {
  getBackgroundColorFromString,
  getInitials,
  SivoAvatar,
  SivoAvatarFallback
} from "../../../base/design-system/index.ts"
import { useAuthenticatedSession } from "../session/useSession.ts"

/** What the account menu is opened by. It stands there before the menu's scripts do. */
export function SignedInUser() {
  const { name } = useAuthenticatedSession().session.user
  return (
    <>
      <SivoAvatar className="size-6">
        <SivoAvatarFallback className={`text-[11px] ${getBackgroundColorFromString(name)}`}>
          {getInitials(name)}
        </SivoAvatarFallback>
      </SivoAvatar>
      <span className="min-w-0 truncate">{name}</span>
    </>
  )
}
