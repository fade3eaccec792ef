namespace Framework;

/// <summary>A plain data record that an entity owns.</summary>
public abstract class BaseComponent
{
    public abstract void Reset();
}

/// <summary>Where an entity stands in its state machine; 0 means none.</summary>
public sealed class StateComponent : BaseComponent
{
    public int curState, nextState, forceState;
    public float enterTime;

    public override void Reset() => (curState, nextState, forceState, enterTime) = (0, 0, 0, 0);
}

public abstract class Entity
{
    public readonly StateComponent state = new();

    protected virtual void ResetComponents() => state.Reset();

    /// <summary>Asks for a state; it is entered when it accepts.</summary>
    public virtual void SetNextState(int stateId) => state.nextState = stateId;
    /// <summary>Enters a state at the next step, whether it accepts or not.</summary>
    public void SetForceState(int stateId) => state.forceState = stateId;
}

/// <summary>One state of a machine; it serves all entities of the kind and remembers nothing about any of them.</summary>
public abstract class BaseState<T1, T2> where T2 : Entity
{
    public abstract int actionType { get; }
    public abstract bool TryEnter(T1 entity1, T2 entity2);
    public abstract void OnEnter(T1 entity1, T2 entity2);
    public abstract void OnUpdate(T1 entity1, T2 entity2);
    public abstract void OnExit(T1 entity1, T2 entity2);
    public virtual void Reset(T1 entity1, T2 entity2) { }
}

public abstract class BaseStateMachine<T1, T2> where T2 : Entity
{
    /// <summary>Two states that ask for each other on entry would change for ever: the rest waits for the next step.</summary>
    const int MostChangesAStep = 16;

    readonly Dictionary<int, BaseState<T1, T2>> states = [];

    public bool isInitialized { get; private set; }

    protected abstract void CreateStates();

    public void InitStates(int stateCount)
    {
        if (isInitialized) return;
        CreateStates();
        isInitialized = true;
        if (states.Count != stateCount) CLogger.Log(ELoggerLevel.Warning, "The state is not init completed , please check {0}, {1}", states.Count, stateCount);
    }

    protected void AddState<T>() where T : BaseState<T1, T2>, new() => AddState(new T());

    /// <summary>For states that differ in values only and are made with arguments.</summary>
    protected void AddState(BaseState<T1, T2> state)
    {
        if (!states.TryAdd(state.actionType, state)) CLogger.Log(ELoggerLevel.Error, "The state is created, please check {0}", state.actionType);
    }

    protected void Update(T1 matchEntity, T2 entity)
    {
        var state = entity.state;
        if (state.forceState != 0)
        {
            (state.nextState, state.forceState) = (state.forceState, 0);
            DoStateChange(matchEntity, entity, states[state.nextState]);
        }
        for (int changes = 0; state.nextState != 0 && state.nextState != state.curState; changes++)
        {
            if (changes == MostChangesAStep)
            {
                CLogger.Log(ELoggerLevel.Error, "{0}: states {1} and {2} ask for each other without end", GetType().Name, state.curState, state.nextState);
                break;
            }
            var next = states[state.nextState];
            if (!next.TryEnter(matchEntity, entity)) break;
            DoStateChange(matchEntity, entity, next);
        }
        states[state.curState].OnUpdate(matchEntity, entity);
    }

    void DoStateChange(T1 matchEntity, T2 entity, BaseState<T1, T2> next)
    {
        var state = entity.state;
        int number = state.nextState;
        state.nextState = 0;
        states[state.curState].OnExit(matchEntity, entity);
        state.curState = number;
        next.Reset(matchEntity, entity);
        next.OnEnter(matchEntity, entity);
    }
}
