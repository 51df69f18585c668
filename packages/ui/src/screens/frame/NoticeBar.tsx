import { Notice, sendKeyboardHome } from "@marlevo/kit";
import { t } from "../../i18n/t";
import { noticeText } from "../../state/project/noticeText";
import { takeOffer } from "../../state/takeOffer";
import { useController, useProject } from "../../state/useProject";

/** What happened last that the author should know. It stays until it is closed or something else happens. */
export function NoticeBar() {
  const controller = useController();
  const notice = useProject((state) => state.notice);

  function leave(act: () => void): void {
    const hasKeyboard = document.activeElement?.closest(".mlv-notice"); // it would go with the notice
    if (hasKeyboard && !sendKeyboardHome()) {
      document.querySelector<HTMLElement>(".mlv-screen")?.focus({ preventScroll: true });
    }
    act();
  }

  return (
    notice && (
      <Notice
        kind={notice.kind}
        offer={
          notice.offer && { text: t(`notice.${notice.offer.kind}`), onTake: () => leave(() => takeOffer(controller)) }
        }
        onDismiss={() => leave(controller.dismissNotice)}
        dismissLabel={t("notice.dismiss")}
      >
        {noticeText(notice)}
      </Notice>
    )
  );
}
