/*
 * Shows a one-field form that links a Slack channel to a project by its address. The typed text is
 * checked on every render, a submit sends the trimmed address through the client, and the parent
 * hears of it through onDone only after success. A failure leaves the form and its text in place,
 * with an alert below.
 */
import { useState } from "react"
import { SivoButton, SivoInput } from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import { useProjectsClient } from "../../../../bots/projects/index.ts"

interface LinkSlackProps {
  readonly projectId: string
  readonly onDone: () => void
}

/** What is written in a channel then stands in the room, too. */
export function LinkSlack({ projectId, onDone }: LinkSlackProps) {
  const t = useTranslations("Bots.project_tabs")
  const client = useProjectsClient()
  const [url, setUrl] = useState("")
  const [state, setState] = useState<"ready" | "linking" | "failed">("ready")
  const isAddress = /^https:\/\//i.test(url.trim()) && URL.canParse(url.trim())
  const link = async (): Promise<void> => {
    setState("linking")
    try {
      await client.linkSlack(projectId, url.trim())
      onDone()
    } catch {
      setState("failed")
    }
  }
  return (
    <form
      className="grid gap-1.5 px-2 pb-2"
      onSubmit={(event) => {
        event.preventDefault()
        if (isAddress && state !== "linking") void link()
      }}
    >
      <div className="flex gap-2">
        <SivoInput
          autoFocus
          dir="ltr"
          aria-label={t("channel_address")}
          placeholder={t("channel_address")}
          value={url}
          onChange={(event) => {
            setUrl(event.target.value)
            // The failure belonged to the former text, so its alert goes with the first change.
            setState("ready")
          }}
        />
        <SivoButton type="submit" isDisabled={!isAddress} isLoading={state === "linking"}>
          {t("link")}
        </SivoButton>
      </div>
      {state === "failed" && (
        <p role="alert" className="text-ui-xs text-danger">
          {t("link_failed")}
        </p>
      )}
    </form>
  )
}
