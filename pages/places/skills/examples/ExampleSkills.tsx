import { SivoKeybindingProvider } from "../../../base/keybindings/index.ts"
import { ExampleAccount } from "../../../service/account/examples/ExampleAccount.tsx"
import {
  ExampleNavigation,
  type ExampleNavigationProps
} from "../../../service/navigation/examples/ExampleNavigation.tsx"
import { SKILLS_PATH } from "../skillPaths.ts"

/** What stands around the pages of skills. */
export const ExampleSkills = (props: Omit<ExampleNavigationProps, "pathname">) => (
  <ExampleAccount>
    <SivoKeybindingProvider>
      <ExampleNavigation pathname={SKILLS_PATH} {...props} />
    </SivoKeybindingProvider>
  </ExampleAccount>
)
