import { Notice } from "../../components/base/Notice";
import { t } from "../../i18n/t";
import { useController, useProject } from "../../state/useProject";

/** What happened last that the author should know. It stays until it is closed or something else happens. */
export function NoticeBar() {
  const { dismissNotice } = useController();
  const notice = useProject((state) => state.notice);
  return (
    notice && (
      <Notice kind={notice.kind} onDismiss={dismissNotice} dismissLabel={t("notice.dismiss")}>
        {t(notice.key, notice.values)}
      </Notice>
    )
  );
}
