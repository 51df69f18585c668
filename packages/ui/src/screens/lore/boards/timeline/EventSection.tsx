import {
  type Binder,
  type EventPatch,
  isInBible,
  MAX_TITLE,
  moveEvent,
  removeEvent,
  scenesOfFolder,
  type TimelineData,
  type TimelineEvent,
  updateEvent,
} from "@marlevo/core";
import {
  Button,
  DownIcon,
  Field,
  IconButton,
  Links,
  leaveOnEnter,
  PanelSection,
  Select,
  TextInput,
  UpIcon,
} from "@marlevo/kit";
import { type Ref, useMemo } from "react";
import { FichaSelect } from "../../../../components/FichaSelect";
import { useReadDraft } from "../../../../components/useReadDraft";
import { t } from "../../../../i18n/t";
import { useProject } from "../../../../state/useProject";
import { useOpenFicha } from "../../useOpenFicha";
import { StoredNote, StoredText } from "../editor/StoredText";
import type { BoardEdit, FindLinked } from "../editor/useBoard";
import { readYear } from "./readYear";

interface EventSectionProps {
  readonly ref: Ref<HTMLElement>;
  readonly event: TimelineEvent;
  readonly linked: FindLinked;
  readonly edit: BoardEdit<TimelineData>;
  readonly onRemove: () => void;
}

/** The chosen event, to be written on and tied to a ficha and to the scene that tells it. */
export function EventSection({ ref, event, linked, edit, onRemove }: EventSectionProps) {
  const { id, title, date, year, note, nodeId, sceneId } = event;
  const open = useOpenFicha();
  const ficha = linked(nodeId);
  const scene = linked(sceneId);
  const set = (patch: EventPatch) => edit((timeline) => updateEvent(timeline, id, patch));

  return (
    <PanelSection ref={ref} title={t("boards.timeline.details")}>
      <StoredText
        key={`${id} title`}
        label={t("boards.timeline.title")}
        value={title}
        onSave={(typed) => set({ title: typed })}
      />
      <StoredText
        key={`${id} date`}
        label={t("boards.timeline.date")}
        value={date}
        onSave={(typed) => set({ date: typed })}
      />
      <YearField key={`${id} year`} year={year} onSave={(typed) => set({ year: typed })} />
      <StoredNote
        key={`${id} note`}
        label={t("boards.timeline.note")}
        maxLength={MAX_EVENT_NOTE}
        value={note}
        onSave={(typed) => set({ note: typed })}
      />
      <FichaSelect
        label={t("boards.timeline.ficha")}
        value={nodeId}
        preferKind="event"
        onChange={(chosen) => set({ nodeId: chosen })}
      />
      {ficha && (
        <Links>
          <Button kind="link" onClick={() => void open(ficha.id)}>
            {t("boards.map.openFicha")}
          </Button>
        </Links>
      )}
      <SceneSelect value={scene?.id} onChange={(chosen) => set({ sceneId: chosen })} />
      {scene && (
        <Links>
          <Button kind="link" onClick={() => void open(scene.id)}>
            {t("boards.timeline.openScene")}
          </Button>
        </Links>
      )}
      <Links>
        <IconButton
          icon={<UpIcon />}
          label={t("boards.timeline.up")}
          onClick={() => edit((timeline) => moveEvent(timeline, id, -1))}
        />
        <IconButton
          icon={<DownIcon />}
          label={t("boards.timeline.down")}
          onClick={() => edit((timeline) => moveEvent(timeline, id, 1))}
        />
        <Button
          kind="link"
          onClick={() => {
            edit((timeline) => removeEvent(timeline, id));
            onRemove();
          }}
        >
          {t("boards.timeline.remove")}
        </Button>
      </Links>
    </PanelSection>
  );
}

interface YearFieldProps {
  readonly year: number | undefined;
  readonly onSave: (year: number | null) => void;
}

function YearField({ year, onSave }: YearFieldProps) {
  const { box, unread } = useReadDraft(year === undefined ? "" : String(year), readYear, onSave);
  return (
    <Field label={t("boards.timeline.year")} error={unread && t("boards.timeline.notYear", { text: unread })}>
      <TextInput own maxLength={MAX_TITLE} onKeyDown={leaveOnEnter} {...box} />
    </Field>
  );
}

/** As much as a timeline keeps of each note. */
const MAX_EVENT_NOTE = 2000;

const NOTHING: Binder = [];

interface SceneSelectProps {
  readonly value: string | undefined;
  readonly onChange: (id: string | null) => void;
}

function SceneSelect({ value = "", onChange }: SceneSelectProps) {
  const binder = useProject(({ manifest }) => manifest?.binder ?? NOTHING);
  const scenes = useMemo(
    () =>
      scenesOfFolder(binder, null)
        .filter(({ id }) => !isInBible(binder, id))
        .map(({ id, title }) => ({ value: id, text: title })),
    [binder],
  );
  return (
    <Select
      label={t("boards.timeline.scene")}
      value={value}
      options={[{ value: "", text: t("boards.timeline.noScene") }, ...scenes]}
      onChange={(id) => onChange(id || null)}
    />
  );
}
