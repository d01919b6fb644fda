/*
 * Takes answers given in a picture, either by placing objects into zones or by marking one point.
 * Placing works by drag and drop, or by choosing an object and then a zone; both ways end in the
 * same place function, and the answer can be sent once each object has a zone. Marking keeps one
 * point, set by pressing the picture or by a labelled button for each hotspot. Placements go
 * through the begun-answer record, while the point lives only in the component.
 */
import { type DragEvent, type PointerEvent, useState } from "react";
import { oneOf } from "../../../api/readers";
import type { CourseDragObject } from "../../../api/schemas/question-pictures";
import { classNames } from "../../../ui/class-names";
import { recordOf, useBegunRecord } from "../begun-answer";
import {
  type CoursePoint,
  courseBoardPoint,
  courseShapeAnchor,
  courseShapeBoxStyle,
} from "../shapes";
import { AnswerButton } from "./AnswerButton";
import type { AnswerProps } from "./answer-props";
import { Board } from "./Board";
import "./CourseSpatialQuestion.css";

/** A question that is answered in a picture. */
export function CourseSpatialQuestion({ question, ...form }: AnswerProps<"drag_drop" | "hotspot">) {
  // The key remounts the form for a new showing. For the point, which is plain component state,
  // that is what clears it.
  return question.type === "drag_drop" ? (
    <PlacingQuestion key={form.presentationKey} question={question} {...form} />
  ) : (
    <SpotQuestion key={form.presentationKey} question={question} {...form} />
  );
}

/**
 * A type of its own tells these objects apart from text or files dragged in from elsewhere.
 */
const COURSE_OBJECT_DRAG_TYPE = "application/x-sanvel-course-object";

/** Things that belong somewhere: dragged there, or chosen first and then put down. */
function PlacingQuestion({
  question,
  disabled,
  onSubmit,
  presentationKey,
}: AnswerProps<"drag_drop">) {
  const { background, dragObjects, dropZones } = question;
  const zones = dropZones.map(({ id }) => id);
  // Maps an object's id to the id of its zone. A kept placement is read against the zones that the
  // question has now.
  const [places, setPlace] = useBegunRecord(presentationKey, dragObjects, (zone) =>
    oneOf(zone, zones),
  );
  // The object waiting to be put down, for those who press instead of dragging. Null also keeps
  // the labelled area buttons disabled.
  const [selected, select] = useState<string | null>(null);

  function place(object: string | null, zone: string) {
    // The object is null when a zone is pressed with nothing chosen, and "" when the dropped data
    // has no entry of our type. Neither is the id of an object, so both end here.
    if (disabled || !dragObjects.some(({ id }) => id === object)) return;
    // Placing an object again replaces its zone. Nothing limits a zone to one object.
    setPlace(String(object), zone);
    select(null);
  }
  const labelOfPlace = (object: string) =>
    dropZones.find(({ id }) => id === places.get(object))?.label;

  return (
    <section className="sv-spatial" aria-label="Задание на размещение">
      <Board url={background.url}>
        {dropZones.map(({ id, label, shape }) => (
          <button
            key={id}
            type="button"
            className={classNames(
              "sv-spatial__zone",
              [...places.values()].includes(id) && "is-filled",
            )}
            style={shape.kind === "polygon" ? undefined : courseShapeBoxStyle(shape)}
            aria-label={selected ? `${label}: разместить выбранный объект` : undefined}
            disabled={disabled}
            onClick={() => place(selected, id)}
            onDragOver={(event) => event.preventDefault()}
            onDrop={(event) => {
              // The dragover handler cancels its default so that the browser allows a drop here at
              // all; this one keeps the browser from acting on the dropped data itself.
              event.preventDefault();
              place(event.dataTransfer.getData(COURSE_OBJECT_DRAG_TYPE), id);
            }}
          >
            <span>{label}</span>
          </button>
        ))}
      </Board>
      <fieldset className="sv-spatial__areas" aria-label="Подписанные области">
        {dropZones.map(({ id, label }) => (
          <button
            key={id}
            type="button"
            disabled={disabled || !selected}
            onClick={() => place(selected, id)}
          >
            {label}
          </button>
        ))}
      </fieldset>
      <section className="sv-spatial__objects" aria-label="Перетаскиваемые объекты">
        {dragObjects.map((object) => {
          const { id } = object;
          // Pressing the chosen object again lets go of it.
          const isSelected = selected === id;
          return (
            <div key={id}>
              <button
                type="button"
                aria-pressed={isSelected}
                disabled={disabled}
                draggable={!disabled}
                onClick={() => select(isSelected ? null : id)}
                onDragStart={(event) => startDrag(event, id)}
              >
                <ObjectFace object={object} />
              </button>
              <small>
                {places.has(id)
                  ? `Размещено: ${labelOfPlace(id)}`
                  : "Выберите, затем выберите область"}
              </small>
            </div>
          );
        })}
      </section>
      <AnswerButton
        disabled={disabled || !dragObjects.every(({ id }) => places.has(id))}
        onClick={() => onSubmit(recordOf(places))}
      />
    </section>
  );
}

function startDrag({ dataTransfer }: DragEvent, object: string) {
  // Carries the id alone; the drop handler reads it back under the same type and checks it against
  // the question's objects.
  dataTransfer.setData(COURSE_OBJECT_DRAG_TYPE, object);
  dataTransfer.effectAllowed = "move";
}

/**
 * The image is not draggable by itself, so the drag begins at the button around it, whose handler
 * supplies the object's id.
 */
const ObjectFace = ({ object }: { object: CourseDragObject }) =>
  object.kind === "text" ? (
    object.label
  ) : (
    <img src={object.imageUrl} alt={object.alt} draggable={false} />
  );

/** A place in the picture that has to be found. */
function SpotQuestion({ question, disabled, onSubmit }: AnswerProps<"hotspot">) {
  // Held as fractions of the board, so the mark stays in its place when the picture changes size:
  // an x of 0.25 becomes left: 25%. The hotspot buttons write an anchor point of their shape here,
  // so the answer has the same form either way.
  const [point, setPoint] = useState<CoursePoint | null>(null);

  function press({ currentTarget, clientX, clientY }: PointerEvent) {
    // currentTarget is the board that holds the handler, even when the press lands on the image or
    // the mark, so the point is measured from the whole board.
    const pressed = courseBoardPoint(currentTarget.getBoundingClientRect(), clientX, clientY);
    // A press that gives no point leaves the earlier one as it was.
    if (pressed && !disabled) setPoint(pressed);
  }

  return (
    <section className="sv-spatial" aria-label="Задание с активной областью">
      <Board url={question.background.url} onPointerDown={press}>
        {point && (
          <i
            className="sv-spatial__point"
            style={{ left: `${point.x * 100}%`, top: `${point.y * 100}%` }}
          />
        )}
      </Board>
      <p className="sv-small" role="status">
        {point ? "Точка выбрана. Можно изменить выбор до отправки." : "Коснитесь изображения."}
      </p>
      <p className="sv-sr-only">
        Также можно выбрать одну из подписанных областей следующими кнопками.
      </p>
      <fieldset className="sv-sr-only" aria-label="Подписанные области">
        {question.hotspots.map(({ id, label, shape }) => (
          <button
            key={id}
            type="button"
            className="sv-sr-only"
            disabled={disabled}
            onClick={() => setPoint(courseShapeAnchor(shape))}
          >
            {label}
          </button>
        ))}
      </fieldset>
      <AnswerButton disabled={disabled || !point} onClick={() => point && onSubmit(point)} />
    </section>
  );
}
