import { Frame, MarginPage, MarginSection, Screen } from "@marlevo/kit";
import { AccountButton } from "../../components/cloud/CloudButtons";
import { t } from "../../i18n/t";
import { NoticeBar } from "../frame/NoticeBar";
import { ThemeSelect } from "../frame/ThemeSelect";
import "./HomeScreen.css";
import { NewProject } from "./NewProject";
import { RecentProjects } from "./RecentProjects";
import { useKeptFocus } from "./useKeptFocus";

/** What the author sees while no project is open. */
export function HomeScreen() {
  const keptFocus = useKeptFocus();
  return (
    <Frame>
      <NoticeBar />
      <Screen className="mlv-home">
        <div className="mlv-home__corner">
          <AccountButton />
          <ThemeSelect />
        </div>
        <MarginPage {...keptFocus}>
          <h1 className="mlv-home__name">{t("app.name")}</h1>
          <p className="mlv-home__tagline">{t("home.tagline")}</p>
          <MarginSection title={t("home.newTitle")} data-path="">
            <NewProject />
          </MarginSection>
          <MarginSection title={t("home.recent")}>
            <RecentProjects />
          </MarginSection>
        </MarginPage>
      </Screen>
    </Frame>
  );
}
