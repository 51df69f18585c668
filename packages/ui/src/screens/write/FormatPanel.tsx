import { FONT_SIZES_PT, LINE_HEIGHTS, resolveWritingSettings } from "@marlevo/core";
import { Popover, Select } from "@marlevo/kit";
import { t } from "../../i18n/t";
import { useController, useProject } from "../../state/useProject";

const PAGE_WORDS = [200, 250, 300, 350, 400, 500];

/** How the text looks while it is written. */
export function FormatPanel() {
  return (
    <Popover label={t("toolbar.formatLabel")} text={t("toolbar.format")}>
      <Settings />
    </Popover>
  );
}

function Settings() {
  const { setWriting } = useController();
  const writing = useProject((state) => state.manifest?.writing);
  const { paragraph, wordsPerPage } = resolveWritingSettings(writing);
  const pageWords = [...new Set([...PAGE_WORDS, wordsPerPage])].sort((a, b) => a - b);
  return (
    <>
      <Select
        label={t("format.align")}
        value={paragraph.align}
        options={[
          { value: "justify", text: t("format.alignJustify") },
          { value: "left", text: t("format.alignLeft") },
        ]}
        onChange={(align) => setWriting({ paragraph: { align } })}
      />
      <Select
        label={t("format.size")}
        value={paragraph.sizePt}
        options={FONT_SIZES_PT.map((value) => ({ value, text: `${value} pt` }))}
        onChange={(sizePt) => setWriting({ paragraph: { sizePt } })}
      />
      <Select
        label={t("format.lineHeight")}
        value={paragraph.lineHeight}
        options={LINE_HEIGHTS.map((value) => ({ value, text: String(value).replace(".", ",") }))}
        onChange={(lineHeight) => setWriting({ paragraph: { lineHeight } })}
      />
      <Select
        label={t("format.wordsPerPage")}
        value={wordsPerPage}
        options={pageWords.map((value) => ({ value, text: String(value) }))}
        onChange={(words) => setWriting({ wordsPerPage: words })}
      />
      <p className="mlv-small">{t("format.hint")}</p>
    </>
  );
}
