import { SivoInternalToaster } from "../../../base/design-system/index.ts"
import { SivoKeybindingProvider } from "../../../base/keybindings/index.ts"
import { ExampleAccount } from "../../../service/account/examples/ExampleAccount.tsx"
import {
  ExampleNavigation,
  type ExampleNavigationProps
} from "../../../service/navigation/examples/ExampleNavigation.tsx"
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
