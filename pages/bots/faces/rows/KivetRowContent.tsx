/*
 * Draws one list line from a finished row view: the avatar, the name above the status line, and at
 * the end a dot or an age. The state passes through `useChonkFace` on its way to the avatar, so
 * the face may trail the text, which changes at once.
 */
import { cn } from "../../../base/design-system/index.ts"
import { formatAge, useDatesCopy } from "../../../parts/schedules/index.ts"
import { KivetAvatar } from "../looks/KivetAvatar.tsx"
import { OskaDot } from "../looks/OskaDot.tsx"
import { useChonkFace } from "../states/useChonkFace.ts"
import { useNow } from "../states/useNow.ts"
import type { KivetRowView } from "./kivetRowView.ts"

/** A bot in a list: who it is, how it is doing, and when it last did something. */
export function KivetRowContent({ row }: { readonly row: KivetRowView }) {
  // `needsYou` takes the end of the row: the age shows only without it, and only if `lastActiveAt`
  // is known.
  const { botId, name, seed, look, line, needsYou, lastActiveAt } = row
  const state = useChonkFace(row.state)
  // Ticks by itself, so the age grows even when no new row arrives.
  const now = useNow()
  const dates = useDatesCopy()
  return (
    <span className="flex w-full min-w-0 items-center gap-2.5 text-start">
      <KivetAvatar botId={botId} name="" size="row" seed={seed} look={look} state={state} />
      <span className="flex min-w-0 grow flex-col">
        <span className={cn("truncate text-ui-sm text-default", needsYou && "font-semibold")}>
          {name}
        </span>
        <span className="truncate text-ui-xs text-subtle">{line}</span>
      </span>
      {needsYou ? (
        <OskaDot kind="needs" />
      ) : (
        lastActiveAt !== null && (
          <span className="shrink-0 text-ui-xs text-subtle">
            {formatAge(lastActiveAt, now, dates)}
          </span>
        )
      )}
    </span>
  )
}
