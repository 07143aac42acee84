/*
 * Shows the agent's picture as a button that opens a popover, where a new one can be drawn or an
 * earlier one taken back. Both go through the same change function, which notes the present
 * picture before it hands the next one to the parent. The parent owns the present picture; the
 * earlier ones are kept here and are gone when the component unmounts.
 */
import { useState } from "react"
import { isEqual } from "#shared/helpers/state-patch/isEqual.ts"
import type { AgentAvatar } from "#shared/service/agent.ts"
import {
  IconDice5,
  SivoButton,
  SivoPopover,
  SivoPopoverContent,
  SivoPopoverTrigger
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { AgentTile } from "../builder/AgentTile.tsx"
import { generateAgentPixelAvatar } from "./generateAgentPixelAvatar.ts"

export interface AgentAvatarEditorProps {
  readonly avatar: AgentAvatar | undefined
  readonly onAvatarChange: (avatar: AgentAvatar) => void
}

/** The agent's picture. It opens the way to another one, and back to those that were there before. */
export function AgentAvatarEditor({ avatar, onAvatarChange }: AgentAvatarEditorProps) {
  const t = useTranslations("Agents.avatar")
  // Oldest first. New ones go to the end, so the number in each label stays with its picture.
  const [earlier, setEarlier] = useState<readonly AgentAvatar[]>([])
  const change = (next: AgentAvatar): void => {
    // Only pixel pictures are noted, and each once, compared by content. From A, drawing B leaves
    // [A]; taking A back leaves [A, B]; choosing B again adds nothing, since A is there. The list
    // keys rely on this, being made from the content.
    if (avatar?.type === "pixel_avatar" && !earlier.some((other) => isEqual(other, avatar))) {
      setEarlier([...earlier, avatar])
    }
    onAvatarChange(next)
  }
  const generate = (): void => {
    const { pixels, backgroundColor } = generateAgentPixelAvatar()
    change({ type: "pixel_avatar", pixels, background_color: backgroundColor })
  }
  return (
    <SivoPopover>
      <SivoPopoverTrigger
        aria-label={t("edit")}
        title={t("edit")}
        className="rounded-control outline-offset-2 hover:opacity-80"
      >
        <AgentTile avatar={avatar} size={48} />
      </SivoPopoverTrigger>
      <SivoPopoverContent aria-label={t("edit")} className="w-62">
        <SivoButton variant="secondary" icon={IconDice5} className="w-full" onClick={generate}>
          {t("generate")}
        </SivoButton>
        {earlier.length > 0 && (
          <>
            <h3 className="pt-3 pb-1.5 text-ui-xs font-medium text-muted">{t("earlier")}</h3>
            <ul className="flex flex-wrap gap-2">
              {earlier.map((other, index) => (
                <li key={JSON.stringify(other)} className="flex">
                  <button
                    type="button"
                    aria-label={t("take_back", { number: index + 1 })}
                    aria-pressed={isEqual(other, avatar)}
                    className="rounded-control outline-offset-2 aria-pressed:ring-2 aria-pressed:ring-focus"
                    onClick={() => change(other)}
                  >
                    <AgentTile avatar={other} size={32} />
                  </button>
                </li>
              ))}
            </ul>
          </>
        )}
      </SivoPopoverContent>
    </SivoPopover>
  )
}
