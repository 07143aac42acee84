/*
 * Draws a tool call in one card: the request, then the answer or an error message, then the
 * pictures. Two flags from the caller decide whether request and answer appear; the values
 * themselves are not examined for that. Both go through `Part`, which puts a label above the text
 * and passes the raw JSON on to the copy icon, while the text on screen comes from `formatJSON`.
 */
import type { ReactNode } from "react"
import { cn } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { AuthenticatedImage } from "../../../parts/links/index.ts"
import { formatMultilineJsonStrings } from "../../../parts/markdown/index.ts"
import { CopyToClipboardIcon } from "../CopyToClipboardIcon.tsx"
import type { ResultPicture, ToolCallResponse } from "../tool-steps/toolCallResponse.ts"
import { DetailsCard, ProgramText } from "./DetailsCard.tsx"

interface ToolCallDetailsProps {
  readonly argumentJSON: unknown
  readonly hasArguments: boolean
  /**
   * False hides the answer whatever `response` holds. The pictures don't depend on it.
   */
  readonly hasResponse: boolean
  /**
   * Its `kind` chooses the form: "json" can be copied and turns red with `isError`, while the
   * other form is a red message with an optional code and no copy icon.
   */
  readonly response: ToolCallResponse
  readonly pictures?: readonly ResultPicture[] | undefined
}

/** What a tool was asked, and what it has answered. */
export function ToolCallDetails({
  argumentJSON,
  hasArguments,
  hasResponse,
  response,
  pictures
}: ToolCallDetailsProps) {
  const t = useTranslations("Chat.step")
  return (
    <DetailsCard className="flex flex-col gap-2">
      {hasArguments && (
        <Part label={t("request")} jsonToCopy={argumentJSON}>
          <ProgramText>{formatJSON(argumentJSON)}</ProgramText>
        </Part>
      )}
      {hasResponse &&
        (response.kind === "json" ? (
          <Part label={t("result")} jsonToCopy={response.json}>
            <ProgramText className={cn(response.isError && "text-danger")}>
              {formatJSON(response.json)}
            </ProgramText>
          </Part>
        ) : (
          <Part label={t("result")}>
            <p dir="auto" className="text-danger">
              {response.message}
              {response.code && <span className="text-subtle"> {response.code}</span>}
            </p>
          </Part>
        ))}
      {pictures?.map(({ src }, index) => (
        <AuthenticatedImage
          // oxlint-disable-next-line react/no-array-index-key -- a result never changes
          key={index}
          src={src}
          alt={t("result_picture")}
          className="max-h-80 max-w-full self-start rounded-control object-contain"
        />
      ))}
    </DetailsCard>
  )
}

interface PartProps {
  readonly label: string
  /**
   * Undefined means that there is nothing to copy. Null counts as a value and gets an icon.
   */
  readonly jsonToCopy?: unknown
  readonly children: ReactNode
}

const Part = ({ label, jsonToCopy, children }: PartProps) => (
  <section aria-label={label}>
    <div className="flex h-6 items-center justify-between text-ui-xs text-subtle">
      {label}
      <ToolIcons jsonToCopy={jsonToCopy} />
    </div>
    {children}
  </section>
)

interface ToolIconsProps {
  readonly className?: string | undefined
  readonly jsonToCopy?: unknown
}

/**
 * What is copied is compact, unlike what is shown: `{ a: 1 }` stands on three lines in the card,
 * but is copied as `{"a":1}`.
 */
export function ToolIcons({ className, jsonToCopy }: ToolIconsProps) {
  return (
    <span className={cn("flex", className)}>
      {jsonToCopy !== undefined && <CopyToClipboardIcon textToCopy={JSON.stringify(jsonToCopy)} />}
    </span>
  )
}

/** To be read: texts of several lines, such as programs, stand there as such. */
const formatJSON = (json: unknown): string =>
  typeof json === "string" ? json : formatMultilineJsonStrings(JSON.stringify(json, null, 2))
