import { SivoInternalToaster } from "../../../base/design-system/index.ts"
import { SivoKeybindingProvider } from "../../../base/keybindings/index.ts"
import { ExampleAccount } from "../../../service/account/examples/ExampleAccount.tsx"
import {
  ExampleNavigation,
  type ExampleNavigationProps
} from "../../../service/navigation/examples/ExampleNavigation.tsx"
import { LIBRARIES_PATH } from "../libraryPaths.ts"

/** What stands around the pages of libraries. */
export const ExampleLibraries = ({ children, ...props }: ExampleNavigationProps) => (
  <ExampleAccount>
    <SivoKeybindingProvider>
      <ExampleNavigation pathname={LIBRARIES_PATH} {...props}>
        <div className="flex h-dvh flex-col">{children}</div>
        <SivoInternalToaster />
      </ExampleNavigation>
    </SivoKeybindingProvider>
  </ExampleAccount>
)
