import { type Exported, reasonOf } from "@marlevo/core";
import { t } from "../../i18n/t";
import type { NoticeKey } from "../projectState";
import type { ControllerDeps } from "./controllerDeps";
import { noticeText } from "./noticeText";

/** A file made from the book holds the author's last word, or it is not made. Why not is told where it was asked for. */
export function createFileMaking({ get }: ControllerDeps, settle: () => Promise<boolean>) {
  return async <Result>(failed: NoticeKey, make: () => Promise<Result | null>): Promise<Exported<Result>> => {
    if (!(await settle())) {
      return { failure: noticeText(get().notice ?? { key: "notice.saveFailed" }) };
    }
    try {
      return await make();
    } catch (error) {
      return { failure: t(failed, { message: reasonOf(error) }) };
    }
  };
}
