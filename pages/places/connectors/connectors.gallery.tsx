/*
 * Shows the small pieces of the connector lists in the gallery: logos found by provider name, the
 * icon of a connector, and two sections, one filled and one still loading. The logos are asserted
 * to exist, so a name that connectorLogo does not know would break the first example. In the
 * filled section the given count matches the two names below it, which also serve as keys and
 * therefore must differ.
 */
import type { GallerySection } from "../../base/design-system/gallery/GallerySection.ts"
import {
  SivoListItem,
  SivoListItemContent,
  SivoListItemDescription,
  SivoListItemLabel,
  SivoListItemLeading,
  SivoListView
} from "../../base/design-system/index.ts"
import { aConnector } from "../../parts/connectors/examples/aConnector.ts"
import { ConnectorIcon, ProviderLogoIcon, connectorLogo } from "../../parts/connectors/index.ts"
import { ConnectorSection } from "./lists/ConnectorSection.tsx"

/**
 * One unbroken word, to show what a row does with a label that has no place to wrap.
 */
const longName = "Hafenverwaltungsanlegestellenreservierungsdienst"

const connectors: GallerySection = {
  title: "Connectors",
  examples: {
    "Signs of providers": () => (
      <div className="flex items-center gap-4">
        {["github", "slack", "linear"].map((name) => (
          <ProviderLogoIcon key={name} logo={connectorLogo(name)!} size={24} />
        ))}
        <ConnectorIcon connector={aConnector()} />
      </div>
    ),
    "A list": () => (
      <SivoListView>
        <ConnectorSection title="Connected" itemCount={2} skeletonCount={0}>
          {["Harbour Mail", longName].map((name) => (
            <SivoListItem key={name}>
              <SivoListItemLeading isFramed>
                <ConnectorIcon connector={aConnector()} />
              </SivoListItemLeading>
              <SivoListItemContent direction="column">
                <SivoListItemLabel>{name}</SivoListItemLabel>
                <SivoListItemDescription>Reads and writes letters</SivoListItemDescription>
              </SivoListItemContent>
            </SivoListItem>
          ))}
        </ConnectorSection>
        <ConnectorSection title="Shared with you" isLoading skeletonCount={4} />
      </SivoListView>
    )
  }
}

export default connectors
