import {
  HeaderActionDisabledTooltip,
  HeaderCustomAction,
  HeaderMainActions,
  HeaderMenuAction,
  HeaderMenuActions,
  HeaderSecondaryAction
} from "./header/HeaderActions.tsx"
import { HeaderContextTag } from "./header/HeaderContextTag.tsx"
import { HeaderDescription } from "./header/HeaderDescription.tsx"
import { HeaderCrossTabsSearch, HeaderSearch } from "./header/HeaderSearch.tsx"
import { HeaderTitle } from "./header/HeaderTitle.tsx"
import { PageLayoutHeader } from "./header/PageLayoutHeader.tsx"
import { PageLayoutContent } from "./PageLayoutContent.tsx"
import { PageLayoutRoot } from "./PageLayoutRoot.tsx"
import { PageLayoutTopBar } from "./PageLayoutTopBar.tsx"
import {
  SivoPageLayoutCopyLinkAction,
  SivoPageLayoutDocumentationAction,
  SivoPageLayoutQuickAction,
  SivoPageLayoutQuickActions
} from "./quickActions.tsx"

/** The frame of a full page, with its pieces as members: `<PageLayout.Header.Title>`. */
export const PageLayout = Object.assign(PageLayoutRoot, {
  TopBar: Object.assign(PageLayoutTopBar, {
    QuickActions: SivoPageLayoutQuickActions,
    QuickAction: SivoPageLayoutQuickAction,
    DocumentationAction: SivoPageLayoutDocumentationAction,
    CopyLinkAction: SivoPageLayoutCopyLinkAction
  }),
  Header: Object.assign(PageLayoutHeader, {
    Title: HeaderTitle,
    Description: HeaderDescription,
    ContextTag: HeaderContextTag,
    Search: HeaderSearch,
    CrossTabsSearch: HeaderCrossTabsSearch,
    MainActions: HeaderMainActions,
    SecondaryAction: HeaderSecondaryAction,
    CustomAction: HeaderCustomAction,
    MenuActions: HeaderMenuActions,
    MenuAction: HeaderMenuAction,
    ActionDisabledTooltip: HeaderActionDisabledTooltip
  }),
  Content: PageLayoutContent
})
