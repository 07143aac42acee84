import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import { VISIBILITIES } from "#shared/records/chat/index.ts"
import { useSivoStableCallback } from "../../../base/design-system/index.ts"
import { useAccountId } from "../../../service/account/index.ts"
import type { TextDraft } from "../../../service/text-drafts/index.ts"
import { useTalkHost } from "../../host/index.ts"
import { getCanvaDraft } from "./canvaDrafts.ts"
import { useCanvaSaves } from "./useCanvaSaves.ts"

export interface OwnDrafts {
  readonly accountId: string
  readonly open: (canva: CanvasRecord) => TextDraft
}

/** What the signed-in person has typed into documents. */
export function useOwnDrafts(): OwnDrafts {
  const accountId = useAccountId()
  const saves = useCanvaSaves()
  const { conversation } = useTalkHost()
  const open = useSivoStableCallback((canva: CanvasRecord) =>
    getCanvaDraft(canva, {
      accountId,
      saves,
      isTemporary: conversation.messages[0]?.visibility === VISIBILITIES.INCOGNITO
    })
  )
  return { accountId, open }
}
