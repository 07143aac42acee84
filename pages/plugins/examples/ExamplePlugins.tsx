import { ExampleAccount } from "../../account/examples/ExampleAccount.tsx"
import { SivoInternalToaster } from "../../design-system/index.ts"
import { SivoKeybindingProvider } from "../../keybindings/index.ts"
import {
  ExampleNavigation,
  type ExampleNavigationProps
} from "../../navigation/examples/ExampleNavigation.tsx"
import { PLUGINS_PATH } from "../pluginPaths.ts"

/** What stands around the pages of plugins. */
export const ExamplePlugins = ({
  children,
  ...props
}: Omit<ExampleNavigationProps, "pathname">) => (
  <ExampleAccount>
    <SivoKeybindingProvider>
      <ExampleNavigation pathname={PLUGINS_PATH} {...props}>
        <div className="flex h-dvh flex-col">{children}</div>
        <SivoInternalToaster />
      </ExampleNavigation>
    </SivoKeybindingProvider>
  </ExampleAccount>
)
