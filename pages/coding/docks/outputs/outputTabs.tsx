/*
 * Describes to the dock the two kinds of tab for outputs: the list, and the preview of a single
 * output. The dock calls render with the tab's visibility and, for a preview, its instanceId,
 * which is the output's address. Both descriptions are remembered, so they change only with the
 * translations or the session.
 */
import { Activity, useMemo } from "react"
import { IconFile, IconFileSparkle } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import type { PanelContribution } from "../../../panels/dock/index.ts"
import { OutputPanel } from "./OutputPanel.tsx"
import { OUTPUT_PANEL_KIND, OUTPUT_PREVIEW_PANEL_KIND } from "./outputPanelKinds.ts"
import { isOutputTabInput } from "./outputTabInput.ts"
import { LateOutputPreview } from "./preview/lateOutputPreview.ts"

/** The list of outputs. It opens from their menu, and beside the first one that is chosen there. */
export function useOutputPanelContribution(): PanelContribution {
  const t = useTranslations("Code.session.output")
  return useMemo(
    () => ({
      kind: OUTPUT_PANEL_KIND,
      label: t("label"),
      icon: <IconFileSparkle size={16} />,
      preferredEdge: "right",
      restoreOn: "navigation",
      acceptsInput: isOutputTabInput,
      // A hidden Activity keeps the list's state and DOM but takes down its effects until the tab
      // is visible again.
      render: ({ visible }) => (
        <Activity mode={visible ? "visible" : "hidden"}>
          <OutputPanel />
        </Activity>
      )
    }),
    [t]
  )
}

/** One output, by its address. */
export function useOutputPreviewContribution(sessionId: string): PanelContribution {
  const t = useTranslations("Code.session.output")
  return useMemo(
    () => ({
      kind: OUTPUT_PREVIEW_PANEL_KIND,
      label: t("preview"),
      icon: <IconFile size={16} />,
      preferredEdge: "right",
      restoreOn: "navigation",
      // Visibility is handed down here, so the preview itself decides what to do while it is
      // hidden.
      render: ({ instanceId, visible }) => (
        <OutputPreviewTab sessionId={sessionId} href={instanceId} isVisible={visible} />
      )
    }),
    [t, sessionId]
  )
}

interface OutputPreviewTabProps {
  readonly sessionId: string
  readonly href: string
  readonly isVisible: boolean
}

function OutputPreviewTab({ sessionId, href, isVisible }: OutputPreviewTabProps) {
  // Keeps one URL object for as long as the address is the same, so the preview does not see a new
  // prop on each render. An instanceId that is not an absolute address throws here.
  const url = useMemo(() => new URL(href), [href])
  return <LateOutputPreview sessionId={sessionId} url={url} isVisible={isVisible} />
}
