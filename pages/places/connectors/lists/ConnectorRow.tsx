import {
  IconCheck,
  IconTriangleWarning,
  SivoListItem,
  SivoListItemContent,
  SivoListItemDescription,
  SivoListItemLabel,
  SivoListItemLeading,
  SivoListItemTrailing
} from "../../../base/design-system/index.ts"
import { ConnectorIcon, type ConnectorStatus } from "../../../parts/connectors/index.ts"

export interface ConnectorRowProps {
  readonly name: string
  readonly description: string
  readonly iconUrl: string | undefined
  readonly status: ConnectorStatus
  /** Says how it stands. For a connected one a mark says it. */
  readonly note?: string | undefined
  /** Missing where there is nothing to open. */
  readonly onSelect: (() => void) | undefined
}

/** A connector, or what could become one. Fills the place that its list gives it. */
export const ConnectorRow = ({
  name,
  description,
  iconUrl,
  status,
  note,
  onSelect
}: ConnectorRowProps) => (
  <SivoListItem separator={false} isDisabled={!onSelect} onClick={onSelect}>
    <SivoListItemLeading isFramed>
      <ConnectorIcon key={iconUrl} connector={{ icon_url: iconUrl }} />
    </SivoListItemLeading>
    <SivoListItemContent direction="column">
      <SivoListItemLabel>{name}</SivoListItemLabel>
      {description !== "" && (
        <SivoListItemDescription className="truncate">{description}</SivoListItemDescription>
      )}
    </SivoListItemContent>
    {note !== undefined && (
      <SivoListItemTrailing>
        {status === "connected" ? (
          <IconCheck size={16} role="img" aria-label={note} />
        ) : (
          <>
            {status === "needsAttention" && (
              <IconTriangleWarning size={16} aria-hidden className="text-warning" />
            )}
            {note}
          </>
        )}
      </SivoListItemTrailing>
    )}
  </SivoListItem>
)
