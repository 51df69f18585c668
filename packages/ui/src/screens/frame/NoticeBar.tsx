import { Notice } from "@marlevo/kit";
import { t } from "../../i18n/t";
import { useController, useProject } from "../../state/useProject";
import { focusWriteEditor } from "../../state/writeFocus";

/** What happened last that the author should know. It stays until it is closed or something else happens. */
export function NoticeBar() {
  const { dismissNotice } = useController();
  const notice = useProject((state) => state.notice);

  function dismiss(): void {
    if (document.activeElement?.closest(".mlv-notice")) focusWriteEditor(); // or the keyboard would go with the notice
    dismissNotice();
  }

  return (
    notice && (
      <Notice kind={notice.kind} onDismiss={dismiss} dismissLabel={t("notice.dismiss")}>
        {t(notice.key, notice.values)}
      </Notice>
    )
  );
}
