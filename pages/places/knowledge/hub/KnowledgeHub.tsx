/*
 * Shows the start page of the knowledge: its topics beside the entries changed last, or an
 * introduction when there are no topics. Until the navigation is there, a skeleton or a load
 * failure takes its place. Suggestions for the assistant follow in both filled states, and start
 * chats with the features found in the query cache at the moment of the click.
 */
import { useQuery } from "@tanstack/react-query"
import { useMemo, useRef } from "react"
import {
  IconBookBookmark,
  IconMagnifier,
  LoadFailure,
  PageLayout,
  SivoButton,
  SivoSkeleton
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import {
  getFileNavigationPathKey,
  useKnowledgeNavigation,
  type FileNavigation,
  type FileNavigationEntry
} from "../../../parts/knowledge/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import { enabledChatFeaturesRead } from "../../../talk/chat-data/index.ts"
import type { KnowledgeBreadcrumbHandle } from "../../../talk/knowledge/index.ts"
import { EntryRow } from "../reader/EntryRow.tsx"
import { ReaderBreadcrumb } from "../reader/ReaderBreadcrumb.tsx"
import { KnowledgeSurfaceToolbar } from "../surface/KnowledgeSurface.tsx"
import { KnowledgeIntroductionCarousel } from "./introduction/KnowledgeIntroductionCarousel.tsx"
import {
  KnowledgeSuggestedSkills,
  useIsKnowledgeOnboardingAvailable,
  useKnowledgeOnboardingChat
} from "./KnowledgeSuggestedSkills.tsx"

/**
 * The length limit that findRecent keeps while it goes through the entries.
 */
const MOST_RECENT = 5

/** The way to all documents. Who has none yet is told what they are for. */
export function KnowledgeHub() {
  const t = useTranslations("Knowledge.hub")
  const breadcrumb = useRef<KnowledgeBreadcrumbHandle>(null)
  // Without a value here the page shows Waiting, which finds out whether the list is still loading
  // or has failed.
  const navigation = useKnowledgeNavigation({ isEnabled: true })
  return (
    <>
      <KnowledgeSurfaceToolbar
        breadcrumbs={
          <ReaderBreadcrumb
            ref={breadcrumb}
            breadcrumbs={[]}
            current={{ label: t("title"), path: [] }}
          />
        }
        actions={
          <SivoButton
            variant="ghost"
            size="sm"
            icon={IconMagnifier}
            onClick={() => breadcrumb.current?.openMenu(true)}
          >
            {t("find")}
          </SivoButton>
        }
      />
      <PageLayout>
        <PageLayout.Header icon={IconBookBookmark}>
          <PageLayout.Header.Title>{t("title")}</PageLayout.Header.Title>
          <PageLayout.Header.Description>{t("description")}</PageLayout.Header.Description>
        </PageLayout.Header>
        <PageLayout.Content data-testid="knowledge-document" className="flex flex-col gap-8">
          {navigation ? <Contents navigation={navigation} /> : <Waiting />}
        </PageLayout.Content>
      </PageLayout>
    </>
  )
}

function Contents({ navigation }: { readonly navigation: FileNavigation }) {
  const t = useTranslations("Knowledge.hub")
  // The direct children of the root are the topics. Deeper entries can still turn up in the recent
  // list, which is drawn from nodesByPath.
  const topics = navigation.root.children
  // Goes through the whole navigation, so the result is kept until a new navigation object
  // arrives. As a hook it has to stand above the early return for an empty root.
  const recent = useMemo(() => findRecent(navigation), [navigation])
  // An empty root counts as nothing written yet: the introduction replaces both lists, and isNew
  // picks the suggestions for a first start.
  if (topics.length === 0) {
    return (
      <>
        <div className="flex flex-col items-center gap-5">
          <KnowledgeIntroductionCarousel />
          <BeginButton />
        </div>
        <KnowledgeSuggestedSkills isNew getFeatures={getFeatures} />
      </>
    )
  }
  return (
    <>
      <div className="grid gap-x-10 gap-y-8 lg:grid-cols-2">
        <section className="-mx-2 min-w-0">
          <h2 className="mb-1 px-2 text-ui-xs font-medium text-subtle">{t("topics")}</h2>
          <ul>
            {topics.map(({ entry }) => (
              <EntryRow key={getFileNavigationPathKey(entry.path)} entry={entry} />
            ))}
          </ul>
        </section>
        <section className="-mx-2 min-w-0">
          <h2 className="mb-1 px-2 text-ui-xs font-medium text-subtle">{t("recent")}</h2>
          <ul>
            {recent.map((entry) => (
              <EntryRow key={getFileNavigationPathKey(entry.path)} entry={entry} />
            ))}
          </ul>
        </section>
      </div>
      <KnowledgeSuggestedSkills getFeatures={getFeatures} />
    </>
  )
}

function BeginButton() {
  const t = useTranslations("Knowledge")
  const isAvailable = useIsKnowledgeOnboardingAvailable()
  // The source is passed on to the tracking event when the chat starts, which tells this button
  // apart from other places that start the same skill.
  const { isReady, isLoading, start } = useKnowledgeOnboardingChat({ source: "introduction" })
  // Both hooks above run before this return, as React needs the same hook calls in each render.
  // The introduction then stands without a button.
  if (!isAvailable || !isReady) return null
  return (
    <SivoButton
      isLoading={isLoading}
      onClick={() => void start(t("suggestions.work"), getFeatures())}
    >
      {t("hub.begin")}
    </SivoButton>
  )
}

/** Those that the user's chats have. The page has read them before it shows. */
const getFeatures = (): readonly string[] =>
  queryClient.getQueryData(enabledChatFeaturesRead(procedureUtils).queryKey) ?? []

/** The list is on its way, or did not come. */
function Waiting() {
  const t = useTranslations("Knowledge.hub")
  // A missing navigation does not tell loading from failure, so the state of the list's query is
  // read here.
  const { isError, isFetching, refetch } = useQuery(
    procedureUtils.knowledgeBase.listReaderEntries.queryOptions(),
    queryClient
  )
  // A running request shows the skeleton even after an error, so pressing retry replaces the
  // failure message until the new answer is in.
  if (!isError || isFetching) {
    return (
      <div aria-busy className="flex flex-col gap-4">
        <SivoSkeleton className="h-4 w-2/5" />
        <SivoSkeleton className="h-4 w-3/5" />
        <SivoSkeleton className="h-4 w-1/3" />
      </div>
    )
  }
  return <LoadFailure text={t("load_failed")} onRetry={() => void refetch()} />
}

/** In one pass: there may be thousands, and the page waits for it. Most are older than all that were found. */
function findRecent({ nodesByPath }: FileNavigation): readonly FileNavigationEntry[] {
  // Kept newest first and at most MOST_RECENT long, so the last item is the oldest one and the one
  // to beat.
  const recent: { readonly entry: FileNavigationEntry; readonly time: number }[] = []
  for (const { entry } of nodesByPath.values()) {
    // Entries without a time cannot be ranked and are left out. The list may thus be shorter than
    // five, or empty.
    if (!entry.updatedAt) continue
    const time = entry.updatedAt.getTime()
    // Once the list is full, an entry that is no newer than the last one is dropped without a
    // search. On equal times the one found first stays.
    if (recent.length === MOST_RECENT && time <= recent.at(-1)!.time) continue
    // Finds the first older item and inserts before it, or at the end if there is none. With times
    // 50, 40, 30, 20, 10 and a new 35, the index is 2, the list becomes 50, 40, 35, 30, 20, 10,
    // and the pop removes 10.
    const older = recent.findIndex((other) => other.time < time)
    recent.splice(older < 0 ? recent.length : older, 0, { entry, time })
    if (recent.length > MOST_RECENT) recent.pop()
  }
  return recent.map(({ entry }) => entry)
}
